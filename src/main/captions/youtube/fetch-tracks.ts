import { type CaptionPages, readLinkInfo, ytDlpInfoArgs } from '../../../shared/links/look-ups/link-info.ts';
import { bodyUpTo } from '../../core/body-up-to.ts';
import { BROWSER_USER_AGENT } from '../../core/browser-user-agent.ts';
import { runYtDlp } from '../../tools/run-yt-dlp.ts';

/** YouTube refuses whoever asks too often, and then wants to be left alone. */
const CAPTIONS_BACKOFF_MS = 30 * 60_000;
const TRACK_LIMIT_MS = 15_000;
const LOOKUP_LIMIT_MS = 45_000;
/** The captions of the longest streams take some megabytes. */
const MOST_BYTES = 64 * 1024 * 1024;
const MOST_OUTPUT = 32 * 1024 * 1024;
const RATE_LIMITED = /HTTP Error 429|HTTP Error 403|Too Many Requests|Sign in to confirm|not a bot/i;

let notBefore = 0;

export const isRefused = () => Date.now() < notBefore;

function backOff(what: string) {
  notBefore = Date.now() + CAPTIONS_BACKOFF_MS;
  console.warn(`[captions] YouTube refused ${what}; not asking again for 30 minutes`);
}

/** One track, read; none for a video without it, and null when it could not be had. */
export async function fetchCaptionTrack<Entry>(
  address: string | null,
  read: (track: unknown) => Entry[],
): Promise<Entry[] | null> {
  if (address === null) return [];
  if (isRefused()) return null;
  try {
    const answer = await fetch(address, {
      headers: { 'User-Agent': BROWSER_USER_AGENT },
      signal: AbortSignal.timeout(TRACK_LIMIT_MS),
    });
    if (!answer.ok) {
      await answer.body?.cancel();
      if (answer.status === 429) backOff('its captions');
      else console.warn(`[captions] YouTube's captions weren't sent (HTTP ${answer.status})`);
      return null;
    }
    const body = await bodyUpTo(MOST_BYTES, answer);
    if (!body) throw new Error('they are too long');
    return read(JSON.parse(body.toString()));
  } catch (error) {
    console.warn("[captions] YouTube's captions couldn't be downloaded:", error);
    return null;
  }
}

/** Where a video's tracks are now: their addresses stop working after some hours. */
export async function lookUpCaptionTracks(page: string): Promise<CaptionPages | null> {
  try {
    const signal = AbortSignal.timeout(LOOKUP_LIMIT_MS);
    const options = { signal, maxOutput: MOST_OUTPUT, youtube: true };
    const { code, stdout, stderr } = await runYtDlp(ytDlpInfoArgs(page, 'youtube'), options);
    if (RATE_LIMITED.test(stderr)) {
      backOff('the lookup');
      return null;
    }
    return code === 0 ? readLinkInfo(stdout) : null;
  } catch (error) {
    console.warn("[captions] couldn't look the video up again:", error);
    return null;
  }
}
