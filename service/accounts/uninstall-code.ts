import type { Routes } from '../routes.ts';
import { newSecret } from '../tickets.ts';
import type { Accounts } from './accounts.ts';
import { tokenOf } from './sessions.ts';

/** One code for each account on each computer, for as long as the service runs. */
export function uninstallCodeRoutes(accounts: Accounts): Routes {
  const codes = new Map<string, string>();
  return {
    'POST /v1/uninstall-code': async (request) => {
      const account = accounts.bySession(tokenOf(request));
      if (!account) return new Response(null, { status: 401 });
      const { installId } = (await request.json()) as { installId: string };
      const copy = `${account.id} ${installId}`;
      const code = codes.get(copy) ?? newSecret();
      codes.set(copy, code);
      return Response.json({ code });
    },
  };
}
