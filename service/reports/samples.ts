import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Accounts } from '../accounts/accounts.ts';
import { ownFolder } from '../accounts/own-folder.ts';
import { forAccount } from '../accounts/sessions.ts';
import type { Routes } from '../routes.ts';

const ENDINGS = new Map([
  ['image/jpeg', 'jpg'],
  ['audio/ogg', 'ogg'],
  ['audio/flac', 'flac'],
]);

/** Samples of the user's work land in the account's folder, so that everybody can look at what leaves their computer. */
export function sampleRoutes(accounts: Accounts, folder: string): Routes {
  const keep = (kind: string, field: string) =>
    forAccount(accounts, async (account, request) => {
      const form = await request.formData();
      const file = form.get(field);
      const ending = file && typeof file !== 'string' && ENDINGS.get(file.type);
      if (!ending) return new Response(null, { status: 400 });
      const time = new Date().toISOString().replaceAll(':', '-');
      const kept = join(ownFolder(folder, account), 'samples', `${time} ${kind}`);
      await mkdir(kept, { recursive: true, mode: 0o700 });
      await writeFile(join(kept, 'meta.json'), String(form.get('meta')));
      await writeFile(join(kept, `${field}.${ending}`), Buffer.from(await file.arrayBuffer()));
      return Response.json({});
    });
  return { 'POST /v1/frames': keep('facecam', 'frame'), 'POST /v1/captions': keep('captions', 'audio') };
}
