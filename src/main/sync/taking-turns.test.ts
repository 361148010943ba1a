/*
 * Runs users through sign-ins, edits and syncs on several computers that share one test service,
 * and checks what each account keeps. Every test starts its computers on that service, changes
 * their setup and syncs them by hand, then compares the lists that they end up with. One computer,
 * `home`, changes hands between users, while the others stay with one user and show what reached
 * the account. The order of edit, sign-in and sync is what is tested: a change made just before a
 * sign-in, with no sync between, is a different case from a synced one.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import fc from 'fast-check';
import { beforeEach, expect, test, vi } from 'vitest';
import { sampleTemplate } from '../../shared/templates/samples.ts';
import { testService } from '../sign-in/stand-in-user.ts';
import { type SyncedComputer, sampleStreamer, startSyncedComputer, withGroup } from './stand-in-computers.ts';

// Tests below count templates exactly, such as 1 for each user or just 'kept' and 'new', so a
// template added on the side would break them.
beforeEach(() => void vi.stubEnv('STROVIA_STARTER_TEMPLATE', 'off'));

const USERS = ['ana', 'ben'] as const;
type User = (typeof USERS)[number];

/** One thing that a user does, at the computer that both share or at their own. */
const deed = fc.record({
  user: fc.constantFrom(...USERS),
  isHome: fc.boolean(),
  what: fc.constantFrom('add', 'delete', 'sync'),
});

/**
 * The order is that of the computer's own list, so comparisons between computers sort first, while
 * a deletion takes the first id as it stands.
 */
const idsAt = (computer: SyncedComputer) => computer.setup().accounts.streamers.map(({ id }) => id);

test('users who take turns at a computer keep their streamers, and what they deleted elsewhere stays deleted', async () => {
  const service = await testService();
  const home = await startSyncedComputer(service, 'ana');
  const own = { ana: await startSyncedComputer(service, 'ana'), ben: await startSyncedComputer(service, 'ben') };
  let present: User = 'ana';
  // `present` mirrors who is signed in at `home`. It starts as 'ana' because `home` does, and must
  // change with every sign-in there.
  const sit = async (user: User) => {
    if (user !== present) await home.signInAs(user);
    present = user;
  };
  // The expected outcome, kept apart from the computers: what each user added anywhere and has not
  // deleted since.
  const kept = { ana: new Set<string>(), ben: new Set<string>() };
  let count = 0;

  const live = async (deeds: Iterable<{ user: User; isHome: boolean; what: string }>) => {
    for (const { user, isHome, what } of deeds) {
      if (isHome) await sit(user);
      const computer = isHome ? home : own[user];
      // The counter goes up for each deed, also for a sync, and is never reset between runs. An id
      // such as 'ana-0' is therefore never given twice, and a deleted one cannot come back as a
      // new streamer.
      const id = `${user}-${count++}`;
      // Read before the change, as the deletion drops just this one. With an empty list it is
      // undefined, and the deletion does nothing.
      const [first] = idsAt(computer);
      if (what === 'sync') await computer.sync();
      else if (what === 'add') {
        kept[user].add(id);
        await computer.changeAccounts(({ streamers }) => ({ streamers: [...streamers, sampleStreamer(id)] }));
      } else if (first) {
        // The computer may still list a streamer that was deleted elsewhere; taking it out of the
        // set a second time changes nothing.
        kept[user].delete(first);
        await computer.changeAccounts(({ streamers }) => ({ streamers: streamers.slice(1) }));
      }
    }
    // Whoever sits at `home` is checked first, before any further sign-in. If that is ben, the
    // order is ben, ana; the list is built before `sit` changes `present`.
    for (const user of [present, ...USERS.filter((other) => other !== present)]) {
      await sit(user);
      // Three syncs are needed: the user's own computer sends its changes, `home` takes them and
      // sends its own, and the first one then fetches those.
      for (const computer of [own[user], home, own[user]]) await computer.sync();
      expect(idsAt(home).toSorted()).toEqual(idsAt(own[user]).toSorted());
      // Agreeing with each other is not enough, as both could have lost the same streamer; this
      // compares them with the expected set.
      expect(idsAt(home).toSorted()).toEqual([...kept[user]].toSorted());
    }
  };
  // One life goes on from run to run: there is nothing to shrink.
  await fc.assert(fc.asyncProperty(fc.array(deed, { minLength: 6, maxLength: 10 }), live), {
    numRuns: 6,
    endOnFailure: true,
  });
});

// The account knows luna and mila when the computer changes to mila and new. Told later, that
// gives mila and new. With the file cut off in mid-JSON, luna counts as not deleted, and the
// account's luna and mila are what remains.
test.each([
  ['tells it when they are back', undefined, ['mila', 'new']],
  ['has deleted nothing where a file was damaged meanwhile', '{"version":1,', ['luna', 'mila']],
])('who had no time to tell the account of a change %s', async (_, damage, expected) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const service = await testService();
  // Replaces the whole list, so a streamer that is not named is thereby deleted.
  const have = (computer: SyncedComputer, ...ids: string[]) =>
    computer.changeAccounts(() => ({ streamers: ids.map((id) => sampleStreamer(id)) }));
  const home = await startSyncedComputer(service, 'ana');
  await have(home, 'luna', 'mila');
  await home.sync();
  // No sync follows before ben signs in, so luna's deletion and the new streamer are known to this
  // computer alone.
  await have(home, 'mila', 'new');
  await home.signInAs('ben');
  await home.sync();
  await have(home, 'of ben');
  if (damage) writeFileSync(join(home.userData, 'account-follows.json'), damage);
  // Starts anew on the same user data folder, so it has to work from the files on disk, including
  // the damaged one.
  const later = await startSyncedComputer(service, 'ben', home.userData);
  await later.signInAs('ana');
  await later.sync();
  // A computer without a past of its own, which shows what the account itself holds.
  const own = await startSyncedComputer(service, 'ana');
  await own.sync();
  for (const computer of [later, own]) expect(idsAt(computer).toSorted()).toEqual(expected);
});

test('who comes back to what they left is not asked which setup to keep', async () => {
  const service = await testService();
  const home = await startSyncedComputer(service, 'ana');
  await home.changeTemplates(() => [sampleTemplate({ id: 'look' })]);
  await home.changeAccounts(withGroup('fans'));
  // Ben adds nothing himself, yet 1 template and 1 group are expected for him too. The second
  // round shows that coming back neither opens a choice nor adds copies.
  for (const user of ['ana', 'ben', 'ana', 'ben']) {
    await home.signInAs(user);
    await home.sync();
    expect([home.status().state, home.setup().templates.length, home.setup().accounts.groups.length]).toEqual([
      'on',
      1,
      1,
    ]);
  }
});

test('all that a user deleted elsewhere stays deleted where another user worked meanwhile, and what is new there stays', async () => {
  const service = await testService();
  const own = await startSyncedComputer(service, 'ana');
  const home = await startSyncedComputer(service, 'ana');
  // Gives each kind of item the same id, so one name can be followed through all lists: 'old'
  // brings a template, a group, a watch group and the streamers 'old-1' and 'old-2'.
  const add = async (computer: SyncedComputer, name: string) => {
    await computer.changeTemplates((templates) => [...templates, sampleTemplate({ id: name, name })]);
    await computer.changeAccounts((accounts) => {
      const streamers = [...accounts.streamers, sampleStreamer(`${name}-1`), sampleStreamer(`${name}-2`)];
      const watchGroup = { id: name, name, streamerIds: [`${name}-1`, `${name}-2`] };
      return { streamers, watchGroups: [...accounts.watchGroups, watchGroup], ...withGroup(name)(accounts) };
    });
  };
  await add(own, 'old');
  await add(own, 'kept');
  for (const computer of [own, home]) await computer.sync();
  // Ana's deletions below happen while ben is signed in here, so this computer cannot take them in
  // before she returns.
  await home.signInAs('ben');
  await home.sync();
  await own.changeTemplates((templates) => templates.filter(({ id }) => id !== 'old'));
  await own.changeAccounts(({ streamers, watchGroups, groups, socials }) => ({
    streamers: streamers.filter(({ id }) => !id.startsWith('old')),
    watchGroups: watchGroups.filter(({ id }) => id !== 'old'),
    groups: groups.filter(({ id }) => id !== 'old'),
    socials: socials.filter(({ groupId }) => groupId !== 'old'),
  }));
  await own.sync();

  await home.signInAs('ana');
  await add(home, 'new');
  // Not awaited yet: the sync stops at the choice and ends only after `choose`, so awaiting it
  // here would hang the test.
  const back = home.sync();
  await vi.waitFor(() => expect(home.status().state).toBe('choice'));
  home.choose('both');
  await back;
  await own.sync();
  for (const computer of [home, own]) {
    const { accounts, templates } = computer.setup();
    for (const items of [templates, accounts.groups, accounts.watchGroups]) {
      expect(items.map(({ id }) => id).toSorted()).toEqual(['kept', 'new']);
    }
    // Two streamers each for 'kept' and 'new' make 4, and one social each makes 2; anything left
    // of 'old' would raise these.
    expect([accounts.streamers.length, accounts.socials.length]).toEqual([4, 2]);
  }
});
