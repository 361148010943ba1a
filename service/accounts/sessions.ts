/*
 * Turns the token of a request into an account and answers what the application asks about its
 * session. The token comes from the Authorization header, and the accounts look it up by its hash.
 * Other routes can use the same lookup through forAccount, which refuses requests without a
 * session before their own code runs.
 */
import { usernameKey } from '../../src/shared/sign-in/username.ts';
import type { Routes } from '../routes.ts';
import type { AccessKey } from './access-key.ts';
import { type Account, type Accounts, plainName } from './accounts.ts';

export const tokenOf = (request: Request) =>
  /^Bearer (.+)$/.exec(request.headers.get('authorization') ?? '')?.[1] ?? '';

/** What only a signed-in user is answered. */
export const forAccount =
  (
    accounts: Accounts,
    answer: (account: Account, request: Request, ...parts: string[]) => Response | Promise<Response>,
  ) =>
  (request: Request, ...parts: string[]) => {
    const account = accounts.bySession(tokenOf(request));
    return account ? answer(account, request, ...parts) : new Response(null, { status: 401 });
  };

/**
 * The address is made up from the name and need not be unique: "Jürgen M." gives "jurgenm" before
 * the "@", and a name without plain letters, digits or "_" gives "somebody".
 */
export const userRecord = ({ id, name, username }: Account) => ({
  id,
  name,
  email: `${plainName(name).toLowerCase() || 'somebody'}@example.com`,
  image: null,
  username: username && usernameKey(username),
  displayUsername: username,
});

/** What the application asks about a session that it has. */
export const sessionRoutes = (accounts: Accounts, key: AccessKey): Routes => ({
  'GET /api/auth/get-session': (request) => {
    // No session is an ordinary answer here, null with status 200, unlike the 401 of the routes
    // below.
    const account = accounts.bySession(tokenOf(request));
    return Response.json(account ? { user: userRecord(account) } : null);
  },
  'GET /v1/access': (request) => {
    // The token is needed twice: to find the account, and for the proof, which holds its hash.
    const token = tokenOf(request);
    const account = accounts.bySession(token);
    return account ? Response.json({ proof: key.proofFor(account.id, token) }) : new Response(null, { status: 401 });
  },
  'GET /api/auth/list-accounts': (request) => {
    const logins = accounts.bySession(tokenOf(request))?.logins;
    return logins
      ? Response.json(logins.map(({ provider, name }) => ({ providerId: provider, accountId: name })))
      : new Response(null, { status: 401 });
  },
  'POST /api/auth/sign-out': async (request) => {
    accounts.endSession(tokenOf(request));
    await accounts.save();
    return Response.json({ success: true });
  },
});
