import { type AccountsDocument, type Streamer, tidyAccounts } from '../../../shared/accounts/accounts-document.ts';
import { syncKey } from '../../../shared/sync/sync-record.ts';
import type { SetupCounts } from '../../../shared/sync/sync-status.ts';
import { itemsOf, type PathMapping, type Setup, travelling } from './items.ts';
import { recordHash } from './record-hash.ts';

/** Whether there is anything that a first sync could lose: streamers belong to the account anyway. */
export const hasOwnData = ({ accounts, templates }: Setup) =>
  [accounts.groups, accounts.socials, accounts.watchGroups, templates].some(({ length }) => length > 0);

/** What a first sync could lose, by its keys. When a template was last saved is no matter. */
function ownContents(setup: Setup, placeholderOf: PathMapping): Map<string, string> {
  const own = [...itemsOf(setup)].filter(([, { kind }]) => kind !== 'streamer' && kind !== 'prefs');
  return new Map(
    own.map(([key, item]) => [key, recordHash({ ...travelling(item, placeholderOf)?.data, updatedAt: null })]),
  );
}

/** Whether an account has all that a computer could lose, as it is here. */
export function holdsAll(account: Setup, computer: Setup, placeholderOf: PathMapping): boolean {
  const there = ownContents(account, (placeholder) => placeholder);
  return [...ownContents(computer, placeholderOf)].every(([key, content]) => there.get(key) === content);
}

export const countSetup = ({ accounts, templates }: Setup): SetupCounts => ({
  streamers: accounts.streamers.length,
  socials: accounts.socials.length,
  templates: templates.length,
});

const channelOf = ({ platform, channel }: Streamer) => `${platform}/${channel.toLowerCase()}`;

/** This computer's setup with the account's streamers: its groups find them by their channels. */
export function adoptAccountStreamers(computer: Setup, { accounts: { streamers } }: Setup): Setup {
  const { accounts } = computer;
  const channels = new Map(accounts.streamers.map((streamer) => [streamer.id, channelOf(streamer)]));
  const adopted = new Map(streamers.map((streamer) => [channelOf(streamer), streamer.id]));
  const follow = <Group extends { readonly streamerIds: readonly string[] }>(group: Group) => ({
    ...group,
    streamerIds: [...new Set(group.streamerIds.flatMap((id) => adopted.get(channels.get(id) ?? '') ?? []))],
  });
  const { groups, watchGroups } = accounts;
  return {
    ...computer,
    accounts: tidyAccounts({
      ...accounts,
      streamers,
      groups: groups.map(follow),
      watchGroups: watchGroups.map(follow),
    }),
  };
}

/**
 * The account's setup with the streamers, and the groups of them to watch, that it has never heard of: its user added
 * them here.
 */
export function addOwnStreamers(account: Setup, computer: Setup, heardOf: ReadonlySet<string>): Setup {
  const { streamers, watchGroups } = account.accounts;
  const known = new Set(streamers.map(channelOf));
  const added = computer.accounts.streamers.filter(
    (streamer) => !heardOf.has(syncKey({ kind: 'streamer', id: streamer.id })) && !known.has(channelOf(streamer)),
  );
  const whole = { ...account, accounts: { ...account.accounts, streamers: [...streamers, ...added] } };
  const ours = adoptAccountStreamers(computer, whole).accounts.watchGroups;
  const addedGroups = ours.filter(({ id }) => !heardOf.has(syncKey({ kind: 'watchGroup', id })));
  return { ...whole, accounts: { ...whole.accounts, watchGroups: [...watchGroups, ...addedGroups] } };
}

/** The first list, and what only the second has. */
function union<Item extends { readonly id: string }>(first: readonly Item[], second: readonly Item[]): Item[] {
  const known = new Set(first.map(({ id }) => id));
  return [...first, ...second.filter(({ id }) => !known.has(id))];
}

export function mergeBoth(computer: Setup, account: Setup): Setup {
  const mine = adoptAccountStreamers(computer, account);
  const handleOf = ({ platform, handle }: AccountsDocument['socials'][number]) => `${platform}/${handle.toLowerCase()}`;
  const handles = new Set(account.accounts.socials.map(handleOf));
  const newSocials = mine.accounts.socials.filter((social) => !handles.has(handleOf(social)));
  return {
    accounts: tidyAccounts({
      version: 1,
      streamers: account.accounts.streamers,
      groups: union(account.accounts.groups, mine.accounts.groups),
      socials: union(account.accounts.socials, newSocials),
      watchGroups: union(account.accounts.watchGroups, mine.accounts.watchGroups),
    }),
    templates: union(account.templates, mine.templates),
    prefs: { ...mine.prefs, ...account.prefs },
  };
}
