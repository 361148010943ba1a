/*
 * Turns typed text into a search request for Twitch or Kick, and what either site answers into one
 * shared shape of result. The two builders escape the typed text, and the two readers take the
 * parsed JSON. A reader checks the outer shape first and throws if that doesn't fit, then hands
 * the entries to fittingEntries with a schema of their own.
 */
import { z } from 'zod';
import type { StreamerSearchResult } from '../../../shared/live/streamer-search.ts';
import { fittingEntries } from '../../../shared/repair.ts';

/** What the sites answer to a search; a field that doesn't fit counts as missing. */

const Text = z.string().min(1).nullable().catch(null);
/**
 * A count sent as text, such as "12", isn't a number and becomes 0, so 0 can also mean unknown.
 */
const Count = z.number().catch(0);

/**
 * JSON.stringify adds the quotes and escapes those in the text: a"b becomes "a\"b" and can't end
 * the string early.
 */
export const twitchSearchQuery = (typed: string) => `query {
  searchFor(userQuery: ${JSON.stringify(typed)}, platform: "web") {
    channels {
      items { login displayName profileImageURL(width: 70) followers { totalCount } stream { viewersCount } }
    }
  }
}`;

const TwitchSchema = z.object({
  data: z.object({ searchFor: z.object({ channels: z.object({ items: z.array(z.unknown()) }) }) }),
});
const TwitchItemSchema = z.object({
  login: z.string().min(1),
  displayName: Text,
  profileImageURL: Text,
  followers: z.object({ totalCount: Count }).catch({ totalCount: 0 }),
  stream: z.unknown(),
});

export function readTwitchSearch(answer: unknown): StreamerSearchResult[] {
  const { success, data } = TwitchSchema.safeParse(answer);
  if (!success) throw new Error('unexpected Twitch search response');
  // A stream of null or undefined means offline, and whatever else stands there means live.
  return fittingEntries(data.data.searchFor.channels.items, TwitchItemSchema).map((item) => ({
    platform: 'twitch',
    channel: item.login.toLowerCase(),
    name: item.displayName ?? item.login,
    avatarUrl: item.profileImageURL,
    followers: item.followers.totalCount,
    live: (item.stream ?? null) !== null,
  }));
}

export const kickSearchPath = (typed: string) => `/api/search?searched_word=${encodeURIComponent(typed)}`;

const KickSchema = z.object({ channels: z.array(z.unknown()) });
/**
 * Only the slug has to fit. The type of isLive is left open here because the reader counts nothing
 * but true as live: 1 or "true" reads as offline.
 */
const KickItemSchema = z.object({
  slug: z.string().min(1),
  user: z.object({ username: Text, profilePic: Text }).catch({ username: null, profilePic: null }),
  followersCount: Count,
  isLive: z.unknown(),
});

export function readKickSearch(answer: unknown): StreamerSearchResult[] {
  const { success, data } = KickSchema.safeParse(answer);
  if (!success) throw new Error('unexpected Kick search response');
  return fittingEntries(data.channels, KickItemSchema).map((item) => ({
    platform: 'kick',
    channel: item.slug.toLowerCase(),
    name: item.user.username ?? item.slug,
    avatarUrl: item.user.profilePic,
    followers: item.followersCount,
    live: item.isLive === true,
  }));
}
