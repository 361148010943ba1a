import { type LiveStatus, OFFLINE } from '../../../shared/live/live-status.ts';
import { askHelix, type HelixAccess, helixUrl, readHelixStreams, readUserPictures } from '../sites/helix.ts';
import { askTwitchWeb, liveQuery, readLiveUsers } from '../sites/twitch-web.ts';
import { isTokenRefused, withTwitchAccess } from '../twitch/twitch-access.ts';
import { hasTwitchConnection } from '../twitch/twitch-connection.ts';

/** What Helix doesn't say of somebody who is offline, asked for once in a run. */
const facts = new Map<string, Pick<LiveStatus, 'avatarUrl' | 'lastLiveAt'>>();

/** Up to a hundred logins in lower case; whom Twitch doesn't know is missing. */
export async function lookUpTwitch(logins: readonly string[]): Promise<ReadonlyMap<string, LiveStatus>> {
  if (!hasTwitchConnection()) return askWithoutToken(logins);
  try {
    return await askWithToken(logins);
  } catch (error) {
    // The token has ended, and the account service may be away for as long as it likes.
    if (isTokenRefused(error) || !hasTwitchConnection()) return askWithoutToken(logins);
    throw error;
  }
}

const askWithoutToken = async (logins: readonly string[]) => readLiveUsers(await askTwitchWeb(liveQuery(logins)));

const askWithToken = (logins: readonly string[]) =>
  withTwitchAccess(async (access) => {
    const [answer] = await Promise.all([
      askHelix(`${helixUrl('/streams', 'user_login', logins)}&first=${logins.length}`, access),
      learnFacts(
        logins.filter((login) => !facts.has(login)),
        access,
      ),
    ]);
    const live = readHelixStreams(answer);
    return new Map(logins.map((login) => [login, { ...(live.get(login) ?? OFFLINE), ...facts.get(login) }]));
  });

async function learnFacts(logins: readonly string[], access: HelixAccess) {
  if (logins.length === 0) return;
  const [pictures, users] = await Promise.allSettled([
    askHelix(helixUrl('/users', 'login', logins), access).then(readUserPictures),
    askTwitchWeb(liveQuery(logins)).then(readLiveUsers),
  ]);
  if (pictures.status === 'rejected' || users.status === 'rejected') {
    console.warn("[live] couldn't read all that Twitch knows of its channels");
  }
  if (pictures.status === 'rejected' && users.status === 'rejected') return;
  for (const login of logins) {
    const picture = pictures.status === 'fulfilled' ? pictures.value.get(login) : undefined;
    const user = users.status === 'fulfilled' ? users.value.get(login) : undefined;
    facts.set(login, { avatarUrl: picture ?? user?.avatarUrl ?? null, lastLiveAt: user?.lastLiveAt ?? null });
  }
}
