import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Accounts } from '../accounts/accounts.ts';
import { tokenOf } from '../accounts/sessions.ts';
import type { Routes } from '../routes.ts';

/** Feedback lands in the folder: a folder for each, named after its time. */
export const feedbackRoutes = (accounts: Accounts, folder: string): Routes => ({
  'POST /v1/feedback': async (request) => {
    if (!accounts.bySession(tokenOf(request))) return new Response(null, { status: 401 });
    const form = await request.formData();
    const kept = join(folder, new Date().toISOString().replaceAll(':', '-'));
    await mkdir(kept, { recursive: true });
    await writeFile(join(kept, 'meta.json'), String(form.get('meta')));
    for (const [place, picture] of form.getAll('picture').entries()) {
      if (typeof picture === 'string') continue;
      await writeFile(join(kept, `picture-${place + 1}.jpg`), Buffer.from(await picture.arrayBuffer()));
    }
    return Response.json({});
  },
});
