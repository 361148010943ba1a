import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { type AccountsDocument, emptyAccounts, type Streamer } from '../../shared/accounts/accounts-document.ts';
import { removeStreamer } from '../../shared/accounts/streamers.ts';

let folder = '';
let store: typeof import('./accounts-store.ts');
const pushed: AccountsDocument[] = [];

/** What a start of the application does, with nothing kept in memory. */
async function start() {
  vi.resetModules();
  const { pushThrough } = await import('../core/push-event.ts');
  pushThrough({ broadcast: (_channel, value) => pushed.push(value as AccountsDocument) });
  store = await import('./accounts-store.ts');
  await store.loadAccounts(folder);
}

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-accounts-'));
  pushed.length = 0;
  await start();
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

const streamer = (id: string, name = id): Streamer => ({ id, platform: 'twitch', channel: id, name, favourite: false });
const withStreamers = (accounts: AccountsDocument, ...ids: string[]) => ({
  ...accounts,
  streamers: [...accounts.streamers, ...ids.map((id) => streamer(id))],
});
/** The computer's own part: one group with one social account. */
const computers: AccountsDocument = {
  ...withStreamers(emptyAccounts(), 'ann', 'bob'),
  groups: [{ id: 'g', name: null, streamerIds: ['ann'], templateId: 'look', namePattern: '{clip} {n}', fileNumber: 1 }],
  socials: [{ id: 's', platform: 'x', handle: 'ann', groupId: 'g' }],
  watchGroups: [{ id: 'w', name: 'Both', streamerIds: ['ann', 'bob'] }],
};
const names = () => store.accountsNow().streamers.map(({ id }) => id);
/** A folder where the temporary file would go makes every write of the document fail. */
const blockWrites = () => mkdirSync(join(folder, 'accounts.json.tmp'));
const allowWrites = () => rmSync(join(folder, 'accounts.json.tmp'), { recursive: true });

describe('an edit of the interface', () => {
  it('changes what it changed, and undoes nothing that others did meanwhile', async () => {
    await store.commitAccounts(computers);
    const shown = store.giveAccounts();
    const [group] = shown.groups;
    if (!group) throw new Error('no group');
    const unlinked = { ...computers, groups: [{ ...group, templateId: null }] };
    await store.commitAccounts({ ...withStreamers(unlinked, 'cleo'), watchGroups: [] });

    const edited = { ...shown, groups: [{ ...group, fileNumber: 2 }], streamers: shown.streamers.toReversed() };
    const first = store.takeAccounts(edited);
    // Pressed again before the first answer: the copy still has the old number.
    const second = store.takeAccounts(removeStreamer(edited, 'ann'));
    await first;
    const answer = await second;
    expect(answer.groups).toEqual([{ ...group, streamerIds: [], templateId: null, fileNumber: 2 }]);
    expect(answer.streamers.map(({ id }) => id)).toEqual(['bob', 'cleo']);
    expect(answer.watchGroups).toEqual([]);

    const stored = JSON.parse(readFileSync(join(folder, 'accounts.json'), 'utf8'));
    expect(stored).toEqual(store.accountsNow());
    expect(stored).not.toHaveProperty('revision');
  });

  it('brings back what was removed to where it stood', async () => {
    await store.commitAccounts(computers);
    const shown = store.giveAccounts();
    const without = await store.takeAccounts(removeStreamer(shown, 'ann'));
    await store.takeAccounts({ ...without, streamers: shown.streamers });
    expect(names()).toEqual(['ann', 'bob']);
  });

  it('is refused when it is broken, or was made for another user', async () => {
    await store.switchAccountsOwner('one');
    const shown = withStreamers(store.giveAccounts(), 'ann');
    await expect(store.takeAccounts(withStreamers(shown, 'ann'))).rejects.toThrow('broken references');
    await store.switchAccountsOwner('two');
    await expect(store.takeAccounts(shown)).rejects.toThrow('another user');
    expect(names()).toEqual([]);
  });

  it('is taken back when it cannot be saved', async () => {
    await store.commitAccounts(computers);
    const heard: number[] = [];
    store.addAccountsListener(() => heard.push(names().length));
    blockWrites();
    const shown = withStreamers(store.giveAccounts(), 'cleo');
    await expect(store.takeAccounts(shown)).rejects.toThrow('EISDIR');
    expect(heard).toEqual([3, 2]);
    allowWrites();
    expect((await store.takeAccounts(shown)).streamers).toHaveLength(3);
  });
});

describe('users of one computer', () => {
  it('keep their own streamers and share its social accounts, over restarts too', async () => {
    await store.commitAccounts(computers);
    await store.switchAccountsOwner(null);
    await store.switchAccountsOwner('one');
    expect(store.accountsNow()).toEqual(computers);

    await store.switchAccountsOwner('two');
    expect(pushed.at(-1)).toMatchObject({ streamers: [], watchGroups: [], socials: computers.socials });
    await store.commitAccounts(withStreamers(store.accountsNow(), 'dan'));
    await store.switchAccountsOwner(null);
    expect(names()).toEqual([]);

    await start();
    expect(names()).toEqual([]);
    await store.switchAccountsOwner('one');
    expect(store.accountsNow()).toEqual(computers);
    await store.switchAccountsOwner('two');
    expect(names()).toEqual(['dan']);
  });

  it('never get another user’s lists, even when only one of the two files was written', async () => {
    await store.switchAccountsOwner('one');
    await store.commitAccounts(computers);
    writeFileSync(join(folder, 'accounts.json'), JSON.stringify({ ...computers, streamers: [streamer('twos')] }));
    await start();
    expect(store.accountsNow()).toEqual(computers);
  });

  it('are switched even when that cannot be saved', async () => {
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
    await store.switchAccountsOwner('one');
    await store.commitAccounts(computers);
    blockWrites();
    await store.switchAccountsOwner('two');
    await expect(store.commitAccounts(withStreamers(store.accountsNow(), 'dan'))).rejects.toThrow('EISDIR');
    expect(names()).toEqual([]);
    expect(logged).toHaveBeenCalledOnce();
    allowWrites();
    await store.commitAccounts(withStreamers(store.accountsNow(), 'dan'));
    await store.switchAccountsOwner('one');
    expect(names()).toEqual(['ann', 'bob']);
  });
});

it('keeps a copy of a document that it could not read whole, and knows the owner of older ones', async () => {
  const file = join(folder, 'accounts.json');
  writeFileSync(file, JSON.stringify({ ...computers, socials: [...computers.socials, { id: 'odd' }] }));
  writeFileSync(join(folder, 'sync-state.json'), '{"version": 1, "accountId": "one"}');
  await start();
  expect(store.accountsNow()).toEqual(computers);
  expect(readFileSync(`${file}.damaged`, 'utf8')).toContain('odd');
  await store.switchAccountsOwner('two');
  expect(names()).toEqual([]);
});
