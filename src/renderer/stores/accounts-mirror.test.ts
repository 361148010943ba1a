import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type AccountsDocument, emptyAccounts } from '../../shared/accounts/accounts-document.ts';

/** Requests wait until the test answers them; a revision stands for a whole document. */
const asked: { resolve: (accounts: AccountsDocument) => void; reject: (error: Error) => void }[] = [];
const ask = () => new Promise<AccountsDocument>((resolve, reject) => asked.push({ resolve, reject }));
const document = (revision: number) => ({ ...emptyAccounts(), revision });
const answer = async (place: number, revision: number) => {
  asked[place]?.resolve(document(revision));
  await new Promise(setImmediate);
};
let push: (accounts: AccountsDocument) => void;
let synced: (changed: { accounts: boolean }) => void;
let mirror: typeof import('./accounts-mirror.ts');
const shown = () => mirror.currentAccounts()?.revision;

beforeEach(async () => {
  asked.length = 0;
  vi.stubGlobal('strovia', {
    getAccounts: ask,
    saveAccounts: ask,
    onAccountsChanged: (listener: typeof push) => {
      push = listener;
    },
    onSyncedChanges: (listener: typeof synced) => {
      synced = listener;
    },
  });
  vi.resetModules();
  mirror = await import('./accounts-mirror.ts');
  mirror.subscribe(() => {});
  mirror.subscribe(() => {});
});
afterEach(() => vi.unstubAllGlobals());

it('shows the change begun last, whatever order the answers come in', async () => {
  expect(asked).toHaveLength(1);
  push(document(2));
  await answer(0, 1);
  expect(shown()).toBe(2);

  void mirror.saveAccounts(document(3));
  void mirror.saveAccounts(document(4));
  expect(shown()).toBe(4);
  await answer(2, 6);
  await answer(1, 5);
  expect(shown()).toBe(6);

  synced({ accounts: false });
  synced({ accounts: true });
  await answer(3, 7);
  expect(shown()).toBe(7);
});

it('goes back to the stored document when a save fails', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const saved = mirror.saveAccounts(document(2));
  asked[1]?.reject(new Error('the disk is full'));
  await vi.waitFor(() => expect(asked).toHaveLength(3));
  expect(logged).toHaveBeenCalledExactlyOnceWith('Saving accounts failed', expect.any(Error));
  await answer(2, 1);
  await saved;
  expect(shown()).toBe(1);
});
