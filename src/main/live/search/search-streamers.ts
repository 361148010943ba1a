import type { StreamerSearchResult } from '../../../shared/live/streamer-search.ts';
import { askKick } from '../sites/kick.ts';
import { askTwitchWeb } from '../sites/twitch-web.ts';
import { rankStreamerResults } from './rank-results.ts';
import { kickSearchPath, readKickSearch, readTwitchSearch, twitchSearchQuery } from './site-results.ts';

const LIMIT_MS = 6000;

/** Looks for a channel on Twitch and Kick; a site that doesn't answer is left out. */
export async function searchStreamers(query: string): Promise<StreamerSearchResult[]> {
  const typed = query.trim();
  if (typed.length < 2) return [];
  const found = await Promise.all([
    askTwitchWeb(twitchSearchQuery(typed), { limitMs: LIMIT_MS }).then(readTwitchSearch).catch(leaveOut),
    askKick(kickSearchPath(typed), LIMIT_MS).then(readKickSearch).catch(leaveOut),
  ]);
  return rankStreamerResults(found.flat(), typed);
}

function leaveOut(error: unknown): StreamerSearchResult[] {
  console.warn('[search]', error);
  return [];
}
