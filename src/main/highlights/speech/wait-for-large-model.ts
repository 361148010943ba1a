import { statfs } from 'node:fs/promises';
import { setTimeout as sleep } from 'node:timers/promises';
import { MODEL_FILES, type SpeechModelState } from '../../../shared/captions/speech-models.ts';
import { clamp01 } from '../../../shared/highlights/progress.ts';
import { downloadModel, speechModelStates } from '../../captions/models/speech-models.ts';
import { userDataFolder } from '../../core/user-data.ts';

const WAIT_MOST_MS = 5 * 60_000;
/** After so long a download has shown its speed. */
const JUDGE_AFTER_MS = 15_000;
const LOOK_EVERY_MS = 300;
const ROOM = MODEL_FILES['large-v3-turbo'].bytes + 1e9;

const minutes = (ms: number) => Math.ceil(ms / 60_000);

type Decision =
  | { readonly now: 'ready' }
  | { readonly now: 'give up'; readonly why: string }
  | { readonly now: 'wait'; readonly share: number };

/** Whether a VOD waits on for the large model. Times are in ms. */
export function decideOnModel(
  state: SpeechModelState,
  start: { readonly at: number; readonly received: number },
  now: number,
): Decision {
  const giveUp = (why: string) => ({ now: 'give up', why }) as const;
  if (state.state === 'ready') return { now: 'ready' };
  if (state.state === 'failed') return giveUp(`it failed (${state.reason})`);
  if (state.state === 'missing') return giveUp('its download was cancelled');
  const total = Math.max(1, state.total);
  const waited = now - start.at;
  if (waited >= WAIT_MOST_MS) return giveUp(`still downloading after ${minutes(waited)} min`);
  if (waited >= JUDGE_AFTER_MS) {
    const speed = Math.max(0, state.received - start.received) / waited;
    const rest = speed > 0 ? (total - state.received) / speed : Number.POSITIVE_INFINITY;
    const estimate = speed > 0 ? `about ${minutes(rest)} min more` : 'nothing came';
    if (waited + rest > WAIT_MOST_MS) return giveUp(`too slow to wait for (${estimate})`);
  }
  return { now: 'wait', share: clamp01(state.received / total) };
}

interface ModelDownload {
  readonly state: () => SpeechModelState;
  readonly start: () => void;
  readonly freeBytes: () => Promise<number>;
}

/** Waits for the large model where that is worth it, and answers whether it is there. */
export function createModelWaiter({ state, start, freeBytes }: ModelDownload) {
  /** No VOD waits for a download again that another one gave up. */
  let hasGivenUp = false;

  return async (signal: AbortSignal, onProgress: (share: number) => void): Promise<boolean> => {
    if (state().state === 'ready') return true;
    if (state().state === 'downloading') {
      if (hasGivenUp) return false;
    } else {
      hasGivenUp = false;
      const free = await freeBytes().catch(() => null);
      signal.throwIfAborted();
      if (free !== null && free < ROOM) {
        const room = `${(free / 1e9).toFixed(1)} GB free`;
        console.log(`[highlights] no room on the disk for the big speech model (${room}): this VOD goes on as before`);
        return false;
      }
      start();
    }
    const first = state();
    const began = { at: performance.now(), received: first.state === 'downloading' ? first.received : 0 };
    console.log('[highlights] getting the big speech model before this VOD');
    for (;;) {
      const now = performance.now();
      const decision = decideOnModel(state(), began, now);
      if (decision.now === 'ready') {
        console.log(`[highlights] the big speech model is here (${Math.round((now - began.at) / 1000)} s)`);
        return true;
      }
      if (decision.now === 'give up') {
        hasGivenUp = state().state === 'downloading';
        const rest = hasGivenUp ? ' while it downloads' : '';
        console.log(`[highlights] the big speech model isn't here: ${decision.why}; this VOD goes on as before${rest}`);
        return false;
      }
      onProgress(decision.share);
      await sleep(LOOK_EVERY_MS, undefined, { signal });
    }
  };
}

export const waitForLargeModel = createModelWaiter({
  state: () => speechModelStates()['large-v3-turbo'],
  start: () => void downloadModel('large-v3-turbo'),
  freeBytes: async () => {
    const { bavail, bsize } = await statfs(userDataFolder);
    return bavail * bsize;
  },
});
