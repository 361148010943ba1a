import { checkPastedLink } from '../links/pasted-links.ts';
import { isTwitchLogin, LONGEST_TWITCH_NAME } from '../links/source-url.ts';
import { fill } from '../words/message.ts';
import { accountMessages } from './account-messages.ts';
import { type AccountsDocument, type Streamer, tidyAccounts } from './accounts-document.ts';
import { normalizeHandle } from './handle.ts';
import { type AccountsOutcome, type Refused, refused } from './outcome.ts';

type Channel = Pick<Streamer, 'platform' | 'channel' | 'name'>;

/** The channel that a user means by what they typed: a Twitch name, or the link of a channel on any of the sites. */
export function typedChannel(text: string): ({ readonly ok: true } & Channel) | Refused {
  const typed = text.trim();
  if (!typed) return refused(accountMessages.typeChannel);
  const check = checkPastedLink(typed);
  if (check.status === 'ok' && check.link.platform !== 'web') {
    const { platform, kind, id } = check.link;
    if (kind !== 'live') return refused(accountMessages.videoLink);
    return { ok: true, platform, channel: id, name: normalizeHandle(id) };
  }
  if (check.status !== 'unrecognized' || /[/.]/.test(typed)) return refused(accountMessages.notAChannel);
  const name = normalizeHandle(typed);
  if (/\s/.test(name)) return refused(accountMessages.noSpacesInChannel);
  if (name.length > LONGEST_TWITCH_NAME) return refused(accountMessages.twitchNameLong);
  if (!isTwitchLogin(name)) return refused(accountMessages.twitchName);
  return { ok: true, platform: 'twitch', channel: name.toLowerCase(), name };
}

export function findStreamer(accounts: AccountsDocument, { platform, channel }: Pick<Channel, 'platform' | 'channel'>) {
  const key = channelKey(channel);
  return accounts.streamers.find((streamer) => streamer.platform === platform && channelKey(streamer.channel) === key);
}

const channelKey = (channel: string) => normalizeHandle(channel).toLowerCase();

export function addStreamer(accounts: AccountsDocument, { id, platform, channel, name }: Omit<Streamer, 'favourite'>) {
  const present = findStreamer(accounts, { platform, channel });
  if (present) return refused(fill(accountMessages.alreadyStreamer, { name: present.name }));
  const streamer: Streamer = { id, platform, channel, name, favourite: false };
  return {
    ok: true,
    accounts: { ...accounts, streamers: [...accounts.streamers, streamer] },
  } satisfies AccountsOutcome;
}

/** Takes the streamer out of all groups too. */
export const removeStreamer = (accounts: AccountsDocument, id: string) =>
  tidyAccounts({ ...accounts, streamers: accounts.streamers.filter((streamer) => streamer.id !== id) });

interface Members {
  id: string;
  streamerIds: string[];
}

/** Undoes a removal: the streamer is back in the list, and in the groups that had it before. */
export function bringBackStreamer(accounts: AccountsDocument, before: AccountsDocument, id: string): AccountsDocument {
  const rejoin = <Group extends Members>(groups: readonly Group[], old: readonly Group[]) =>
    groups.map((group) => {
      const had = old.some((was) => was.id === group.id && was.streamerIds.includes(id));
      return had ? { ...group, streamerIds: [...group.streamerIds, id] } : group;
    });
  // A watch group that had only two members went with the first of them.
  const dissolved = before.watchGroups.filter(
    (was) => was.streamerIds.includes(id) && !accounts.watchGroups.some((group) => group.id === was.id),
  );
  return tidyAccounts({
    ...accounts,
    streamers: [...accounts.streamers, ...before.streamers.filter((streamer) => streamer.id === id)],
    groups: rejoin(accounts.groups, before.groups),
    watchGroups: [...rejoin(accounts.watchGroups, before.watchGroups), ...dissolved],
  });
}

/** The user's streamer behind a channel that a site calls by any of these names. */
export function streamerByNames(
  accounts: AccountsDocument,
  platform: string,
  names: readonly (string | null)[],
): Streamer | null {
  const keys = names.flatMap((name) => (name ? [channelKey(name)] : []));
  return (
    accounts.streamers.find(
      (streamer) => streamer.platform === platform && keys.includes(channelKey(streamer.channel)),
    ) ?? null
  );
}
