import type { FollowedChannels } from '../../../shared/live/followed-channels.ts';
import { currentSettings } from '../../core/settings.ts';
import { sessionToken } from '../../sign-in/session.ts';
import { onSignInChange } from '../../sign-in/sign-in-status.ts';
import { twitchFollows } from './read-follows.ts';
import { onTwitchSignedIn } from './twitch-connection.ts';

const FOLLOWS_PREFETCH_AGE = 5 * 60_000;

/** During the first setup the list is wanted right after Twitch is connected: it is read ahead. */
let ahead: { readonly session: string | null; readonly at: number; readonly answer: Promise<FollowedChannels> } | null =
  null;

export function readFollowsAhead() {
  onSignInChange(() => {
    if (ahead && ahead.session !== sessionToken()) ahead = null;
  });
  onTwitchSignedIn(() => {
    if (currentSettings().setupDone) return;
    ahead = { session: sessionToken(), at: performance.now(), answer: twitchFollows() };
  });
}

export async function followedChannels(): Promise<FollowedChannels> {
  const isFresh = ahead?.session === sessionToken() && performance.now() - ahead.at < FOLLOWS_PREFETCH_AGE;
  if (ahead && isFresh) {
    const { session, answer } = ahead;
    const follows = await answer;
    if (follows.ok && sessionToken() === session) return follows;
  }
  return twitchFollows();
}
