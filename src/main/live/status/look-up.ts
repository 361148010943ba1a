import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { normalizeHandle } from '../../../shared/accounts/handle.ts';
import { type LiveStatus, OFFLINE } from '../../../shared/live/live-status.ts';
import type { TellingSite } from '../../../shared/live/telling-sites.ts';
import { kickChannel } from '../sites/kick.ts';
import { inRequests } from '../sites/twitch-web.ts';
import { lookUpTwitch } from './look-up-twitch.ts';

/** Kick wants a request for each channel. */
const KICK_AT_ONCE = 4;

interface LookUp {
  readonly found: (streamer: Streamer, status: LiveStatus) => void;
  readonly failed: (streamers: readonly Streamer[], error: unknown) => void;
}

/** Asks the sites for all of them; every answer is told as it comes. */
export async function lookUp(streamers: readonly Streamer[], { found, failed }: LookUp) {
  const askForLogins = async (some: readonly Streamer[]) => {
    try {
      const users = await lookUpTwitch(some.map(loginOf));
      for (const streamer of some) found(streamer, users.get(loginOf(streamer)) ?? OFFLINE);
    } catch (error) {
      failed(some, error);
    }
  };
  const askKick = async (waiting: Streamer[]) => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      try {
        found(next, (await kickChannel(next.channel)).status);
      } catch (error) {
        failed([next], error);
      }
    }
  };
  const ask: Record<TellingSite, (some: Streamer[]) => Promise<void>[]> = {
    twitch: (some) => inRequests(some).map(askForLogins),
    kick: (some) => Array.from({ length: KICK_AT_ONCE }, () => askKick(some)),
  };
  const sites = Object.entries(ask).flatMap(([site, all]) =>
    all(streamers.filter(({ platform }) => platform === site)),
  );
  await Promise.all(sites);
}

const loginOf = ({ channel }: Streamer) => normalizeHandle(channel).toLowerCase();
