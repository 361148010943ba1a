/*
 * Asks Twitch's GraphQL interface who is live and reads the answer into a map by login. inRequests
 * cuts a long list of logins into batches, liveQuery writes the query for one batch, askTwitchWeb
 * posts it and readLiveUsers reads the result. None of them calls the next: joining the steps is
 * up to the caller.
 */
import { z } from 'zod';
import { type LiveStatus, OFFLINE } from '../../../shared/live/live-status.ts';
import { buildSettings } from '../../build-settings.ts';
import { askSite } from './ask-site.ts';
import { twitchGqlUrl } from './site-addresses.ts';
import { timeIn } from './time-in.ts';

/** What Twitch's own page asks, which needs no connection. */

/** As Twitch's own page names itself. */
export const TWITCH_WEB_CLIENT_ID = buildSettings.twitchWebClient;

/** So many logins fit into one request. */
const LOGINS_MAX = 100;

/** What to ask for in one request after the other. */
export const inRequests = <Value>(values: readonly Value[]): Value[][] =>
  Array.from({ length: Math.ceil(values.length / LOGINS_MAX) }, (_, request) =>
    values.slice(request * LOGINS_MAX, (request + 1) * LOGINS_MAX),
  );

interface WebQuery {
  readonly variables?: Readonly<Record<string, string>>;
  readonly limitMs?: number;
}

/**
 * The body is what makes askSite send a POST. A refusal reads like "GQL 400".
 */
export const askTwitchWeb = (query: string, { variables, limitMs }: WebQuery = {}) =>
  askSite(twitchGqlUrl(), {
    headers: { 'Client-ID': TWITCH_WEB_CLIENT_ID },
    body: { query, ...(variables && { variables }) },
    name: 'GQL',
    ...(limitMs !== undefined && { limitMs }),
  });

/**
 * A JSON list of strings is a GraphQL list too, so the logins go in quoted and escaped. A field
 * that UserSchema reads has to be asked for here.
 */
export const liveQuery = (logins: readonly string[]) => `query {
  users(logins: ${JSON.stringify(logins)}) {
    login displayName profileImageURL(width: 70)
    stream { title viewersCount createdAt game { displayName } }
    lastBroadcast { startedAt }
  }
}`;

const Text = z.string().min(1).nullish().catch(null);
/**
 * The stream has no fallback of its own, unlike the fields within it: a misshapen one fails the
 * whole answer rather than passing for offline.
 */
const UserSchema = z.object({
  login: z.string(),
  profileImageURL: Text,
  stream: z
    .object({
      title: Text,
      viewersCount: z.number().nullish().catch(null),
      createdAt: Text,
      game: z.object({ displayName: Text }).nullish().catch(null),
    })
    .nullish(),
  lastBroadcast: z.object({ startedAt: Text }).nullish().catch(null),
});
/**
 * A user may be null, which readLiveUsers skips; one that is there but doesn't fit makes the parse
 * throw for the whole batch.
 */
const AnswerSchema = z.object({ data: z.object({ users: z.array(UserSchema.nullable()) }) });

/** By login in lower case. A login that Twitch doesn't know any more is missing. */
export function readLiveUsers(answer: unknown): Map<string, LiveStatus> {
  const { users } = AnswerSchema.parse(answer).data;
  return new Map(
    users.flatMap((user) => {
      if (!user) return [];
      const { login, profileImageURL, stream, lastBroadcast } = user;
      // OFFLINE comes first and the stream's fields last, so they win. Spreading a null stream
      // adds nothing, and an offline user still gets a picture and the time of the last broadcast.
      const status: LiveStatus = {
        ...OFFLINE,
        avatarUrl: profileImageURL ?? null,
        lastLiveAt: timeIn(lastBroadcast?.startedAt),
        ...(stream && {
          live: true,
          viewers: stream.viewersCount ?? null,
          title: stream.title ?? null,
          category: stream.game?.displayName ?? null,
          startedAt: timeIn(stream.createdAt),
        }),
      };
      return [[login.toLowerCase(), status] as const];
    }),
  );
}
