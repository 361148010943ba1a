import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { Account } from './accounts.ts';

/** Everything that the service keeps for one account alone. */
export const ownFolder = (folder: string, { id }: Pick<Account, 'id'>) => join(folder, 'accounts', id);

export const removeOwnFolder = (folder: string, account: Account) =>
  rm(ownFolder(folder, account), { recursive: true, force: true });
