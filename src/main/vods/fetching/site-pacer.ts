import { setTimeout as sleep } from 'node:timers/promises';

const YOUTUBE_PACE_MS = 50;

interface SitePacer {
  /** Settles when the caller may start a request. */
  turn(signal: AbortSignal): Promise<void>;
  /** Holds all requests back for so many ms. */
  pause(ms: number): void;
}

/** Lets requests start one after the other, with a gap between them. */
function createSitePacer(gap: number): SitePacer {
  let next = 0;
  let pausedUntil = 0;
  return {
    async turn(signal) {
      do {
        signal.throwIfAborted();
        const now = performance.now();
        const slot = Math.max(next, pausedUntil, now);
        next = slot + gap;
        if (slot > now) await sleep(slot - now, undefined, { signal });
      } while (pausedUntil > performance.now());
    },
    pause: (ms) => {
      pausedUntil = Math.max(pausedUntil, performance.now() + ms);
    },
  };
}

/** YouTube's media hosts turn away whoever asks too fast. */
const youtubePacer = createSitePacer(YOUTUBE_PACE_MS);
const YOUTUBE_MEDIA_HOST = /(^|\.)googlevideo\.com$/;

export const pacerFor = (address: string): SitePacer | null =>
  YOUTUBE_MEDIA_HOST.test(new URL(address).hostname) ? youtubePacer : null;
