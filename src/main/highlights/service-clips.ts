import { setTimeout as sleep } from 'node:timers/promises';
import type { VodId } from '../../shared/links/vod-ids.ts';
import type { ViewerClip } from '../../shared/vods/vod-details.ts';
import { sessionToken } from '../sign-in/session.ts';
import { createHighlightsApi } from './client/highlights-api.ts';
import { createServiceRequester } from './client/service-requester.ts';
import { vodForHighlights } from './vod-for-highlights.ts';

const LIMIT_MS = 30_000;
const LOOK_EVERY_MS = 500;

const api = createHighlightsApi(createServiceRequester({ token: sessionToken, waits: [1000, 3000] }));

/** The clips that viewers took of a VOD, as the service lists them; null when it can't say. */
export async function serviceClips(vodId: VodId): Promise<readonly ViewerClip[] | null> {
  if (!sessionToken()) return null;
  const signal = AbortSignal.timeout(LIMIT_MS);
  try {
    const vod = await vodForHighlights(vodId);
    if (!vod) return null;
    for (;;) {
      const answer = await api.list(vod.key, { channel: vod.channel.slice(0, 100), clips: true }, signal);
      if (answer.listing !== 'listing') return (answer.listing === 'done' && answer.viewerClips) || null;
      await sleep(LOOK_EVERY_MS, undefined, { signal });
    }
  } catch (error) {
    if (!signal.aborted) console.warn("[vod] Strovia's server didn't say the VOD's viewer clips:", error);
    return null;
  }
}
