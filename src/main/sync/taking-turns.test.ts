import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import { testService } from '../sign-in/stand-in-user.ts';
import { type SyncedComputer, sampleStreamer, startSyncedComputer } from './stand-in-computers.ts';

const USERS = ['ana', 'ben'] as const;
type User = (typeof USERS)[number];

/** One thing that a user does, at the computer that both share or at their own. */
const deed = fc.record({
  user: fc.constantFrom(...USERS),
  isHome: fc.boolean(),
  what: fc.constantFrom('add', 'delete', 'sync'),
});

const idsAt = (computer: SyncedComputer) => computer.setup().accounts.streamers.map(({ id }) => id);

test('users who take turns at a computer keep their streamers, and what they deleted elsewhere stays deleted', async () => {
  vi.stubEnv('STROVIA_STARTER_TEMPLATE', 'off');
  const service = await testService();
  const home = await startSyncedComputer(service, 'ana');
  const own = { ana: await startSyncedComputer(service, 'ana'), ben: await startSyncedComputer(service, 'ben') };
  let present: User = 'ana';
  const sit = async (user: User) => {
    if (user !== present) await home.signInAs(user);
    present = user;
  };
  const kept = { ana: new Set<string>(), ben: new Set<string>() };
  /** Deleted at home, which may have had no time to tell the account: they may come back. */
  const unsure = new Set<string>();
  let count = 0;

  const live = async (deeds: Iterable<{ user: User; isHome: boolean; what: string }>) => {
    for (const { user, isHome, what } of deeds) {
      if (isHome) await sit(user);
      const computer = isHome ? home : own[user];
      const id = `${user}-${count++}`;
      const [first] = idsAt(computer);
      if (what === 'sync') await computer.sync();
      else if (what === 'add') {
        kept[user].add(id);
        await computer.changeAccounts(({ streamers }) => ({ streamers: [...streamers, sampleStreamer(id)] }));
      } else if (first) {
        kept[user].delete(first);
        if (isHome) unsure.add(first);
        await computer.changeAccounts(({ streamers }) => ({ streamers: streamers.slice(1) }));
      }
    }
    for (const user of [present, ...USERS.filter((other) => other !== present)]) {
      await sit(user);
      for (const computer of [own[user], home, own[user]]) await computer.sync();
      expect(idsAt(home).toSorted()).toEqual(idsAt(own[user]).toSorted());
      const sure = idsAt(home).filter((id) => !unsure.has(id));
      expect(sure.toSorted()).toEqual([...kept[user]].toSorted());
    }
  };
  // One life goes on from run to run: there is nothing to shrink.
  await fc.assert(fc.asyncProperty(fc.array(deed, { minLength: 6, maxLength: 10 }), live), {
    numRuns: 6,
    endOnFailure: true,
  });
});
