import type { AccountsDocument } from '../../shared/accounts/accounts-document.ts';
import { storeOf, useStore } from './store.ts';

const store = storeOf<AccountsDocument | null>(null);
/** Counts the changes begun: an answer counts only while none has begun since its question. */
let changes = 0;
let started = false;

/** The document of this moment, for code that acts on a press. */
export const currentAccounts = store.current;

export const useAccounts = (): AccountsDocument | null => useStore({ ...store, subscribe });

/** The first reader starts the mirror. */
export function subscribe(listener: () => void) {
  start();
  return store.subscribe(listener);
}

function start() {
  if (started) return;
  started = true;
  strovia.onAccountsChanged((accounts) => {
    changes += 1;
    store.emit(accounts);
  });
  strovia.onSyncedChanges(({ accounts }) => {
    if (accounts) void read();
  });
  void read();
}

async function read() {
  try {
    await latest(strovia.getAccounts);
  } catch (error) {
    console.error('[accounts] reading the accounts failed', error);
  }
}

async function latest(ask: () => Promise<AccountsDocument>) {
  changes += 1;
  const mine = changes;
  const accounts = await ask();
  if (changes === mine) store.emit(accounts);
}

/** Shows the document at once and stores it; one that cannot be stored gives way to what the main process holds. */
export async function saveAccounts(accounts: AccountsDocument) {
  store.emit(accounts);
  await latest(async () => {
    try {
      return await strovia.saveAccounts(accounts);
    } catch (error) {
      console.error('Saving accounts failed', error);
      return strovia.getAccounts();
    }
  });
}

/** Changes what is newest at this moment, whatever was drawn last. */
export function editAccounts(edit: (accounts: AccountsDocument) => AccountsDocument) {
  const accounts = store.current();
  if (accounts) saveAccounts(edit(accounts)).catch((error) => console.error('[accounts] nothing came back', error));
}
