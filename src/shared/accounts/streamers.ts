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

type Place = Pick<Channel, 'platform' | 'channel'>;

/** The same for every way in which a channel is written. */
export const streamerKey = ({ platform, channel }: Place) => keyOf(platform, channel);

const keyOf = (platform: string, channel: string) => `${platform}:${normalizeHandle(channel).toLowerCase()}`;

export function findStreamer(accounts: AccountsDocument, channel: Place) {
  const key = streamerKey(channel);
  return accounts.streamers.find((streamer) => streamerKey(streamer) === key);
}

export function addStreamer(accounts: AccountsDocument, { id, platform, channel, name }: Omit<Streamer, 'favourite'>) {
  const present = findStreamer(accounts, { platform, channel });
  if (present) return refused(fill(accountMessages.alreadyStreamer, { name: present.name }));
  const streamer: Streamer = { id, platform, channel, name, favourite: false };
  return {
    ok: true,
    accounts: { ...accounts, streamers: [...accounts.streamers, streamer] },
  } satisfies AccountsOutcome;
}

/** Adds any number of channels at once; those in the list stay as they are. */
export function addStreamers(accounts: AccountsDocument, channels: readonly Omit<Streamer, 'favourite'>[]) {
  const known = new Set(accounts.streamers.map(streamerKey));
  const added = channels.filter((channel) => !known.has(streamerKey(channel)) && known.add(streamerKey(channel)));
  const streamers = added.map(({ id, platform, channel, name }) => ({ id, platform, channel, name, favourite: false }));
  return { ...accounts, streamers: [...accounts.streamers, ...streamers] };
}

/** Takes the streamers out of all groups too. */
export const removeStreamer = (accounts: AccountsDocument, ...ids: readonly string[]) => {
  const gone = new Set(ids);
  return tidyAccounts({ ...accounts, streamers: accounts.streamers.filter(({ id }) => !gone.has(id)) });
};

interface Members {
  id: string;
  streamerIds: string[];
}

/** Undoes a removal: the streamers are back in the list, and in the groups that had them before. */
export function bringBackStreamer(accounts: AccountsDocument, before: AccountsDocument, ...ids: readonly string[]) {
  const back = new Set(ids);
  const rejoin = <Group extends Members>(groups: readonly Group[], old: readonly Group[]) =>
    groups.map((group) => {
      const had = old.find((was) => was.id === group.id)?.streamerIds.filter((id) => back.has(id));
      return had?.length ? { ...group, streamerIds: [...group.streamerIds, ...had] } : group;
    });
  // A watch group that had only two members went with the first of them.
  const dissolved = before.watchGroups.filter(
    (was) => was.streamerIds.some((id) => back.has(id)) && !accounts.watchGroups.some((group) => group.id === was.id),
  );
  return tidyAccounts({
    ...accounts,
    streamers: [...accounts.streamers, ...before.streamers.filter(({ id }) => back.has(id))],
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
  const keys = names.flatMap((name) => (name ? [keyOf(platform, name)] : []));
  return accounts.streamers.find((streamer) => keys.includes(streamerKey(streamer))) ?? null;
}
