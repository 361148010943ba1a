import type { StreamRefusal } from '../../../../shared/live/open-stream.ts';
import { type FailureReason, failureReason } from '../../../../shared/words/failure.ts';
import type { Picture } from '../../player/picture.ts';
import { sleep } from '../../player/take-over.ts';
import type { Phase } from './live-stream.ts';

const STILL_MS = 10_000;
const LOOK_MS = 500;
const MOVED_SECONDS = 0.4;
/** After each of these the stream is opened again; then it counts as failed, and is tried every 30 s. */
const RETRIES_MS = [0, 2000, 5000, 15_000, 30_000];
const LAST_RETRY_MS = 30_000;
const TOOL_MS = 5000;
/** Who has played for so long starts with all retries again. */
const RECOVERED_MS = 10_000;

export class Refused extends Error {
  readonly reason: StreamRefusal;
  constructor(reason: StreamRefusal) {
    super(`The stream is refused: ${reason}`);
    this.reason = reason;
  }
}

interface Course {
  readonly picture: Picture;
  /** Opens the stream and resolves with its first picture. */
  readonly open: (signal: AbortSignal) => Promise<void>;
  readonly onPhase: (phase: Phase, failure: FailureReason | null) => void;
  /** Resolves when a stream that was offline may be back, and when it is no longer waited for. */
  readonly untilLive: (signal: AbortSignal) => Promise<void>;
}

interface CourseControl {
  /** Ends as soon as the stream has to be opened anew. */
  readonly signal: () => AbortSignal;
  /** What plays is broken. */
  readonly fail: (error: unknown) => void;
  /** Opens it anew, whatever it does. */
  readonly again: () => void;
  readonly end: () => void;
}

/** The user wants it opened anew. */
const AGAIN = Symbol('again');

/** Resolves only by failing: the picture stands still although it should play. */
async function untilStill(picture: Picture, signal: AbortSignal): Promise<never> {
  let movedAt = performance.now();
  let place = -1;
  for (;;) {
    await sleep(LOOK_MS);
    signal.throwIfAborted();
    const video = picture.player()?.video;
    const at = video?.currentTime ?? place;
    if (at !== place || picture.isPaused()) movedAt = performance.now();
    else if (video?.paused) video.play().catch(() => {});
    place = at;
    if (video?.ended || performance.now() - movedAt > STILL_MS) throw new Error('connection to the stream lost');
  }
}

/** Resolves when a player that was given up goes on by itself, as it does once its line is back. */
async function untilMoving(picture: Picture, signal: AbortSignal) {
  const place = () => picture.player()?.video.currentTime ?? 0;
  const from = place();
  while (!signal.aborted && place() - from < MOVED_SECONDS) await sleep(LOOK_MS);
}

/** Plays a stream for as long as it is wanted, through everything that may happen to it. */
export function keepPlaying({ picture, open, onPhase, untilLive }: Course): CourseControl {
  const life = new AbortController();
  /** Ends what the stream does at present: plays, opens or waits. */
  let attempt = new AbortController();

  /** Opens the stream, unless it comes back before that. */
  async function openOrGoOn(signal: AbortSignal) {
    const enough = new AbortController();
    const both = AbortSignal.any([signal, enough.signal]);
    await Promise.race([open(both), untilMoving(picture, both)]).finally(() => enough.abort());
    signal.throwIfAborted();
  }

  const pause = (ms: number) => untilMoving(picture, AbortSignal.any([attempt.signal, AbortSignal.timeout(ms)]));

  /** What follows a failure, until it is time to open the stream again. Answers the retries that are used up. */
  async function recover(error: unknown, retries: number): Promise<number> {
    if (error instanceof Refused && error.reason === 'offline') {
      onPhase('offline', null);
      await untilLive(attempt.signal);
      return 0;
    }
    if (error instanceof Refused && error.reason === 'no-streamlink') {
      onPhase('no-streamlink', 'tools');
      await pause(TOOL_MS);
      return 0;
    }
    const failure = failureReason(error);
    // A missing program doesn't come by itself.
    const wait = failure === 'not-installed' ? undefined : RETRIES_MS[retries];
    onPhase(wait === undefined ? 'failed' : 'reconnecting', failure);
    await pause(wait ?? LAST_RETRY_MS);
    return retries + 1;
  }

  async function play() {
    let retries = 0;
    let isAsked = false;
    // The tile has to be on the screen first: its size tells the quality.
    await sleep(0);
    while (!life.signal.aborted) {
      const { signal } = attempt;
      let playsFrom = Number.POSITIVE_INFINITY;
      try {
        await (isAsked ? open(signal) : openOrGoOn(signal));
        onPhase('playing', null);
        playsFrom = performance.now();
        await untilStill(picture, signal);
      } catch (error) {
        if (life.signal.aborted) return;
        if (performance.now() - playsFrom > RECOVERED_MS) retries = 0;
        const why = signal.aborted ? signal.reason : error;
        attempt = new AbortController();
        if (why === AGAIN) onPhase('reconnecting', null);
        else retries = await recover(why, retries);
        isAsked = why === AGAIN || attempt.signal.aborted;
        if (isAsked) retries = 0;
        if (attempt.signal.aborted) attempt = new AbortController();
      }
    }
  }
  void play();

  return {
    signal: () => attempt.signal,
    fail: (error) => attempt.abort(error),
    again: () => attempt.abort(AGAIN),
    end: () => {
      life.abort();
      attempt.abort();
    },
  };
}
