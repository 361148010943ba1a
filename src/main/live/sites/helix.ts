/*
 * Sends requests to Twitch's Helix interface and reads what it answers. helixUrl writes the
 * address, askHelix adds the token and client id, and the readers get the parsed answer. They
 * share entriesOf, which throws when there is no list at all. Logins are lower-cased, so look them
 * up in lower case.
 */
import { z } from 'zod';
import { type LiveStatus, OFFLINE } from '../../../shared/live/live-status.ts';
import { fittingEntries } from '../../../shared/repair.ts';
import { askSite } from './ask-site.ts';
import { helixBaseUrl } from './site-addresses.ts';
import { timeIn } from './time-in.ts';

/** Twitch's interface for applications, which needs a connection. */

export interface HelixAccess {
  readonly token: string;
  readonly clientId: string;
}

export const askHelix = (url: string, { token, clientId }: HelixAccess) =>
  askSite(url, { headers: { Authorization: `Bearer ${token}`, 'Client-Id': clientId }, name: 'Helix' });

/**
 * The key is repeated for each value: login with a and b gives ?login=a&login=b. Only the values
 * are encoded, so path and key must already fit into an address.
 */
export const helixUrl = (path: string, key: string, values: readonly string[], base = helixBaseUrl()) =>
  `${base}${path}?${values.map((value) => `${key}=${encodeURIComponent(value)}`).join('&')}`;

/**
 * A missing list throws instead of counting as empty, or a broken answer would look as if nobody
 * were live.
 */
function entriesOf<Schema extends z.ZodType>(answer: unknown, schema: Schema): z.output<Schema>[] {
  const data = (answer as { data?: unknown } | null)?.data;
  if (!Array.isArray(data)) throw new Error('unexpected Helix answer');
  return fittingEntries(data, schema);
}

const Text = z.string().min(1).nullish().catch(null);

/**
 * Only the login has to fit. A viewer count of "5" is no number and becomes null, which leaves the
 * stream live with unknown viewers.
 */
const StreamSchema = z.object({
  user_login: z.string(),
  viewer_count: z.number().nullish().catch(null),
  title: Text,
  game_name: Text,
  started_at: Text,
});

/** Those who are live, by login in lower case. */
export const readHelixStreams = (answer: unknown): Map<string, LiveStatus> =>
  new Map(
    entriesOf(answer, StreamSchema).map((stream) => [
      stream.user_login.toLowerCase(),
      {
        ...OFFLINE,
        live: true,
        viewers: stream.viewer_count ?? null,
        title: stream.title ?? null,
        category: stream.game_name ?? null,
        startedAt: timeIn(stream.started_at),
      },
    ]),
  );

/**
 * The picture has no fallback here: an entry without one fails the schema instead of carrying
 * null.
 */
const PictureSchema = z.object({ login: z.string(), profile_image_url: z.string().min(1) });

/** By login in lower case. */
export const readUserPictures = (answer: unknown): Map<string, string> =>
  new Map(entriesOf(answer, PictureSchema).map((user) => [user.login.toLowerCase(), user.profile_image_url]));

const FollowSchema = z.object({ broadcaster_login: z.string().min(1), broadcaster_name: Text, followed_at: Text });
const PageSchema = z.object({ pagination: z.object({ cursor: Text }) });

export function readFollowedPage(answer: unknown) {
  const channels = entriesOf(answer, FollowSchema).map((follow) => ({
    channel: follow.broadcaster_login.toLowerCase(),
    name: follow.broadcaster_name ?? follow.broadcaster_login,
    followedAt: follow.followed_at ?? null,
  }));
  // A missing or misshapen pagination doesn't fail the page. The cursor is null then, just as when
  // Twitch names none, and the channels already read are kept.
  const { data } = PageSchema.safeParse(answer);
  return { channels, cursor: data?.pagination.cursor ?? null };
}
