import { createHash, randomUUID } from 'node:crypto';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { z } from 'zod';
import { writeJsonFile } from '../../src/main/core/json-file.ts';
import { SIGN_IN_PROVIDERS } from '../../src/shared/sign-in/providers.ts';
import { usernameKey } from '../../src/shared/sign-in/username.ts';
import { readStored } from '../stored.ts';
import { newSecret } from '../tickets.ts';
import { ownFolder } from './own-folder.ts';

const LoginSchema = z.object({ provider: z.enum(SIGN_IN_PROVIDERS), name: z.string() });
/** Somebody at one of the login providers. */
export type Login = z.infer<typeof LoginSchema>;

const AccountSchema = z.object({
  id: z.string(),
  name: z.string(),
  username: z.string().nullable(),
  logins: z.array(LoginSchema),
});
export type Account = z.infer<typeof AccountSchema>;

const DocumentSchema = z.object({
  version: z.literal(1),
  accounts: z.array(AccountSchema),
  /** Account ids by the hash of the session's token. */
  sessions: z.record(z.string(), z.string()),
});

export type Accounts = Awaited<ReturnType<typeof openAccounts>>;

/** What is left of a name where only plain letters, digits and "_" may stand: "Jürgen M." is "JurgenM". */
export const plainName = (name: string) => name.normalize('NFD').replace(/\W/g, '');

const hashOf = (token: string) => createHash('sha256').update(token).digest('hex');
const sameLogin = (one: Login) => (other: Login) =>
  one.provider === other.provider && one.name.toLowerCase() === other.name.toLowerCase();

/** Without an account's id nobody would find what is kept for it: each has a copy beside that. */
const copyOf = (folder: string, account: Pick<Account, 'id'>) => join(ownFolder(folder, account), 'account.json');

async function readCopies(folder: string): Promise<Account[]> {
  const ids = await readdir(join(folder, 'accounts')).catch(() => []);
  const copies = await Promise.all(ids.map((id) => readStored(copyOf(folder, { id }), AccountSchema)));
  return copies.flatMap((copy) => copy ?? []);
}

/** Everybody who ever signed in here, with their sessions. */
export async function openAccounts(folder: string) {
  const file = join(folder, 'accounts.json');
  const document = (await readStored(file, DocumentSchema)) ?? {
    version: 1 as const,
    accounts: await readCopies(folder),
    sessions: {},
  };
  const { accounts, sessions } = document;
  const save = async () => {
    await writeJsonFile(file, document);
    await Promise.all(accounts.map((account) => writeJsonFile(copyOf(folder, account), account)));
  };
  // Accounts of an older release have no copy yet, and a damaged document may be needed again before the next sign-in.
  if (accounts.length > 0) await save().catch((error) => console.warn("[service] couldn't copy its accounts:", error));

  const holderOf = (login: Login) => accounts.find(({ logins }) => logins.some(sameLogin(login)));
  const byUsername = (username: string) =>
    accounts.find((account) => account.username && usernameKey(account.username) === usernameKey(username));

  const endSessions = (ended: (hash: string, accountId: string) => boolean) => {
    for (const [hash, accountId] of Object.entries(sessions)) if (ended(hash, accountId)) delete sessions[hash];
  };

  return {
    all: accounts as readonly Account[],
    save,
    holderOf,
    byUsername,
    create: (login: Login, username: string | null): Account => {
      const account = { id: randomUUID(), name: username ?? login.name, username, logins: [login] };
      accounts.push(account);
      return account;
    },
    /** Answers the new session's token, which is kept nowhere. */
    startSession: (account: Account): string => {
      const token = newSecret();
      sessions[hashOf(token)] = account.id;
      return token;
    },
    endSession: (token: string) => endSessions((hash) => hash === hashOf(token)),
    bySession: (token: string) => accounts.find(({ id }) => id === sessions[hashOf(token)]),
    /** Takes the login from whoever has it, and signs that account out everywhere: it may have changed hands. */
    giveLogin: (login: Login, account: Account) => {
      const holder = holderOf(login);
      if (holder === account) return;
      if (holder) {
        holder.logins = holder.logins.filter((other) => !sameLogin(login)(other));
        endSessions((_, accountId) => accountId === holder.id);
      }
      account.logins.push(login);
    },
    remove: (account: Account) => {
      accounts.splice(accounts.indexOf(account), 1);
      endSessions((_, accountId) => accountId === account.id);
    },
  };
}
