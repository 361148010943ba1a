import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { isFromThisUser } from '../src/platform/loopback/from-this-user.ts';
import { openAccessKey } from './accounts/access-key.ts';
import { openAccounts } from './accounts/accounts.ts';
import { profileRoutes } from './accounts/profile.ts';
import { sessionRoutes } from './accounts/sessions.ts';
import { uninstallCodeRoutes } from './accounts/uninstall-code.ts';
import { highlightsRoutes } from './highlights/highlights.ts';
import { layoutRoutes } from './layouts/layout-routes.ts';
import { feedbackRoutes } from './reports/feedback.ts';
import { type RelayedReports, relayRoutes } from './reports/relays.ts';
import { sampleRoutes } from './reports/samples.ts';
import { type Routes, routeFor } from './routes.ts';
import { codeRoutes, type Grant } from './sign-in/codes.ts';
import { linkingRoutes } from './sign-in/linking.ts';
import { signInRoutes } from './sign-in/sign-in.ts';
import { syncRoutes } from './sync/sync-routes.ts';
import { newSecret, tickets } from './tickets.ts';

type ScriptedAnswer = (request: Request) => Response | undefined | Promise<Response | undefined>;

export interface AccountService {
  /** Without a slash at its end. It holds a secret: only those who were given it get an answer. */
  readonly address: string;
  /** The public half of the key that signs access proofs. */
  readonly accessKey: string;
  /**
   * What tests put before the service's own answers, by method and path:
   * `service.script['POST /v1/profile'] = () => new Response(null, { status: 503 })`.
   * One that answers nothing, perhaps after a wait, leaves the request to the service.
   */
  readonly script: Record<string, ScriptedAnswer>;
  readonly reports: RelayedReports;
  stop(): Promise<void>;
}

/** Stands in for the maker's service, which a build of one's own cannot reach. The folder keeps its accounts. */
export async function startAccountService(folder: string): Promise<AccountService> {
  const accounts = await openAccounts(folder);
  const key = await openAccessKey(folder);
  const codes = tickets<Grant>();
  const script: AccountService['script'] = {};
  const reports: RelayedReports = { crashes: [], usage: [] };
  const routes: Routes = {
    ...sessionRoutes(accounts, key),
    ...codeRoutes(codes),
    ...signInRoutes(accounts, codes),
    ...linkingRoutes(accounts, codes),
    ...profileRoutes(accounts, folder),
    ...feedbackRoutes(accounts, join(folder, 'feedback')),
    ...uninstallCodeRoutes(accounts),
    ...highlightsRoutes(accounts, join(folder, 'highlights')),
    ...syncRoutes(accounts, folder),
    ...layoutRoutes(accounts, folder),
    ...sampleRoutes(accounts, folder),
    ...relayRoutes(reports, join(folder, 'crash-reports')),
  };

  const secret = `/${newSecret()}`;
  /** Only our own user may ask, under our own name, and from no page but ours. */
  const mayAsk = async ({ url = '', headers, socket }: IncomingMessage) =>
    url.startsWith(`${secret}/`) &&
    headers.host === host &&
    [undefined, `http://${host}`].includes(headers.origin) &&
    (await isFromThisUser(socket));
  const answer = async (request: Request) => {
    const asked = `${request.method} ${new URL(request.url).pathname.slice(secret.length)}`;
    const scripted = await script[asked]?.(request.clone());
    return scripted ?? routeFor(routes, asked)?.(request) ?? new Response(null, { status: 404 });
  };
  const server = createServer(async (incoming, outgoing) => {
    try {
      const response = (await mayAsk(incoming))
        ? await answer(await requestOf(incoming))
        : new Response(null, { status: 403 });
      outgoing.writeHead(response.status, Object.fromEntries(response.headers));
      outgoing.end(Buffer.from(await response.arrayBuffer()));
    } catch (error) {
      // Whoever asked has given up, as a search does that is stopped.
      if (outgoing.destroyed) return;
      console.error(`[service] ${incoming.method} ${incoming.url?.slice(secret.length)} failed`, error);
      outgoing.writeHead(500).end();
    }
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(0, '127.0.0.1', resolve);
  });
  const host = `127.0.0.1:${(server.address() as AddressInfo).port}`;

  return {
    address: `http://${host}${secret}`,
    accessKey: key.publicKey,
    script,
    reports,
    stop: async () => {
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}

async function requestOf(incoming: IncomingMessage): Promise<Request> {
  const { method = 'GET', url = '/', headers } = incoming;
  const body = await buffer(incoming);
  return new Request(new URL(url, `http://${headers.host}`), {
    method,
    headers: Object.entries(headers).map(([name, value]) => [name, String(value)]),
    body: body.length > 0 ? body : null,
  });
}
