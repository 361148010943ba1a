import { z } from 'zod';
import type { FollowedChannel, FollowedChannels } from '../../../shared/live/followed-channels.ts';
import { sessionToken } from '../../sign-in/session.ts';
import { askHelix, type HelixAccess, helixUrl, readFollowedPage, readUserPictures } from '../sites/helix.ts';
import { helixBaseUrl } from '../sites/site-addresses.ts';
import { askTwitchWeb, inRequests } from '../sites/twitch-web.ts';
import { importOnlyToken, twitchAccessToken, twitchClientId } from './twitch-connection.ts';
import { validateTwitchToken } from './twitch-token.ts';

const FOLLOWS_MAX = 1000;
const TWITCH_FOLLOWS_SCOPE = 'user:read:follows';

/** Whom the user follows on Twitch, with pictures and numbers of followers as far as Twitch tells them. */
export async function twitchFollows(): Promise<FollowedChannels> {
  const session = sessionToken();
  try {
    let user = await follower();
    // They may have allowed more since the token was handed out.
    if (user?.mayRead === false) user = await follower(true);
    if (!user) return { ok: false, reason: 'signed-out' };
    const { userId, mayRead, access } = user;
    if (!mayRead) return { ok: false, reason: 'reconnect' };
    const follows = await readFollows(userId, access);
    const logins = inRequests(follows.map(({ channel }) => channel));
    const pictures = await readPictures(logins, access);
    const counts = await followerCounts(logins);
    // A list that outlives its user belongs to nobody here.
    if (sessionToken() !== session) return { ok: false, reason: 'signed-out' };
    const channels = follows.map((follow) => ({
      ...follow,
      avatarUrl: pictures.get(follow.channel) ?? null,
      followers: counts.get(follow.channel) ?? null,
    }));
    return { ok: true, channels };
  } catch (error) {
    console.warn("[twitch] couldn't read follows:", error);
    return { ok: false, reason: 'failed' };
  }
}

/** In whose name to ask, if there is anybody. */
async function follower(withNewToken = false) {
  const token = await twitchAccessToken(withNewToken);
  const access: HelixAccess | null = token === null ? importOnlyToken() : { token, clientId: twitchClientId() };
  const user = access && (await validateTwitchToken(access.token));
  return user && { userId: user.userId, mayRead: user.scopes.includes(TWITCH_FOLLOWS_SCOPE), access };
}

type Follow = Pick<FollowedChannel, 'channel' | 'name' | 'followedAt'>;

async function readFollows(userId: string, access: HelixAccess): Promise<Follow[]> {
  const first = `${helixBaseUrl()}/channels/followed?user_id=${encodeURIComponent(userId)}&first=100`;
  const follows: Follow[] = [];
  let cursor: string | null = null;
  do {
    const url: string = cursor === null ? first : `${first}&after=${encodeURIComponent(cursor)}`;
    const page = readFollowedPage(await askHelix(url, access));
    follows.push(...page.channels);
    cursor = page.cursor;
  } while (cursor !== null && follows.length < FOLLOWS_MAX);
  return follows;
}

async function readPictures(batched: readonly string[][], access: HelixAccess) {
  const pictures = new Map<string, string>();
  for (const logins of batched) {
    const page = readUserPictures(await askHelix(helixUrl('/users', 'login', logins), access));
    for (const [login, picture] of page) pictures.set(login, picture);
  }
  return pictures;
}

const followerCountQuery = (logins: readonly string[]) =>
  `query { users(logins: ${JSON.stringify(logins)}) { login followers { totalCount } } }`;

const CountSchema = z.object({ login: z.string(), followers: z.object({ totalCount: z.number() }) });
const CountsSchema = z.object({ data: z.object({ users: z.array(CountSchema.nullable().catch(null)) }) });

async function followerCounts(batched: readonly string[][]) {
  const counts = new Map<string, number>();
  try {
    for (const logins of batched) {
      const { success, data } = CountsSchema.safeParse(await askTwitchWeb(followerCountQuery(logins)));
      for (const user of success ? data.data.users : []) {
        if (user) counts.set(user.login.toLowerCase(), user.followers.totalCount);
      }
    }
  } catch (error) {
    console.warn("[twitch] couldn't read follower counts:", error);
  }
  return counts;
}
