/*
 * Lets signed-in users choose a username, get one suggested and delete their account. Each route
 * finds the account by the request's token and changes the shared accounts in memory first, then
 * saves them. The username check and the suggestion both ask byUsername, so they agree on which
 * names are taken.
 */
import { cleanUsername, USERNAME_MAX } from '../../src/shared/sign-in/username.ts';
import type { Routes } from '../routes.ts';
import { type Accounts, plainName } from './accounts.ts';
import { removeOwnFolder } from './own-folder.ts';
import { tokenOf } from './sessions.ts';

const refused = (status: number, answer: object) => Response.json(answer, { status });
const signedOut = () => refused(401, { error: 'signed_out' });

/** Usernames, each for one account and for good, and the end of an account. */
export const profileRoutes = (accounts: Accounts, folder: string): Routes => ({
  'POST /v1/profile': async (request) => {
    const account = accounts.bySession(tokenOf(request));
    if (!account) return signedOut();
    if (account.username) return refused(409, { error: 'username_set', username: account.username });
    const username = cleanUsername(((await request.json()) as { username?: unknown }).username);
    if (!username) return refused(400, { error: 'username_invalid' });
    // No await stands between this look and the assignment, so two accounts asking at once can't
    // both get the name.
    if (accounts.byUsername(username)) return refused(409, { error: 'username_unavailable' });
    account.username = username;
    await accounts.save();
    return Response.json({ username });
  },
  'GET /v1/profile/suggestion': (request) => {
    const account = accounts.bySession(tokenOf(request));
    return account ? Response.json({ suggestion: suggestion(accounts, account.name) }) : signedOut();
  },
  'POST /v1/account/delete': async (request) => {
    const account = accounts.bySession(tokenOf(request));
    if (!account) return signedOut();
    // The account leaves the list before the save, which writes a copy into the folder of each
    // listed account. Removed first, the folder would come back.
    accounts.remove(account);
    await accounts.save();
    await removeOwnFolder(folder, account);
    return Response.json({});
  },
});

/** The user's name as a username, with a number when others have it. */
function suggestion(accounts: Accounts, name: string): string | null {
  // Three characters stay free for the largest number, 999. If "Ana" is taken, "Ana2" is tried
  // next.
  const base = plainName(name).slice(0, USERNAME_MAX - 3);
  for (let number = 1; number < 1000; number++) {
    const username = cleanUsername(base + (number > 1 ? number : ''));
    if (username && !accounts.byUsername(username)) return username;
  }
  return null;
}
