import type { StreamRefusal } from '../../../../shared/live/open-stream.ts';
import type { StreamReload } from '../../../../shared/reports/stream-tile.ts';
import { type FailureReason, failureReason } from '../../../../shared/words/failure.ts';
import { type Store, storeOf } from '../../../stores/store.ts';
import { createPicture, type Picture } from '../../player/picture.ts';
import type { NewSegment } from '../../player/player.ts';
import { load, sleep, takeOver } from '../../player/take-over.ts';
import { NO_CHOICE, type QualityChoice } from '../quality/quality-choice.ts';
import { rememberPace, safePace } from '../sync/common-moment.ts';

export type Phase = StreamReload['state'];

export interface StreamState {
  readonly phase: Phase;
  /** When the phase began, on the clock of `performance.now()`. */
  readonly since: number;
  readonly failure: FailureReason | null;
  /** The main process's name for the stream, kept when its broadcast has ended: its last minutes can be clipped. */
  readonly sessionId: string | null;
  /** What plays, such as "720p60". */
  readonly quality: string | null;
}

/** A stream that is open on this page, wherever its picture stands. */
export interface LiveStream {
  readonly streamerId: string;
  readonly picture: Picture;
  readonly state: Store<StreamState>;
  readonly choice: Store<QualityChoice>;
  /** The pace that the stream can keep up with; null before its first playlist. */
  safePace(): number | null;
  /** The playing time on the stream's clock, and the last one once the stream is over. */
  time(): number | null;
  /** Opens it anew: a new player on the same stream. */
  reload(): void;
  /** Goes over to another quality, on the very picture. One that the user picks is remembered. */
  changeQuality(name: string, isPicked: boolean): Promise<void>;
  /** Ends the picture here. What is recorded of the stream is another matter. */
  end(): void;
}

interface Surroundings {
  /** How tall the picture may be, asked at each opening. */
  maxHeight: (stream: LiveStream) => number;
  /** Resolves when a stream that was offline may be back, and when it is no longer waited for. */
  untilLive: (streamerId: string, signal: AbortSignal) => Promise<void>;
  /** Hears of every opening, also of one that nobody waits for any more. */
  onOpened: (sessionId: string, stream: LiveStream) => void;
}

const PICTURE_MS = 20_000;
const STILL_MS = 10_000;
const LOOK_MS = 500;
const MOVED_SECONDS = 0.4;
const SWITCH_MS = 15_000;
/** After each of these the stream is opened again; then it counts as failed, and is tried every 30 s. */
const RETRIES_MS = [0, 2000, 5000, 15_000, 30_000];
const LAST_RETRY_MS = 30_000;
const TOOL_MS = 5000;
/** Who has played for so long starts with all retries again. */
const RECOVERED_MS = 10_000;

/** The user wants it opened anew. */
const AGAIN = Symbol('again');

const qualityOf = (url: string) => /\/([^/]+)\.m3u8$/.exec(url)?.[1] ?? null;

class Refused extends Error {
  readonly reason: StreamRefusal;
  constructor(reason: StreamRefusal) {
    super(`The stream is refused: ${reason}`);
    this.reason = reason;
  }
}

export function openLiveStream(streamerId: string, { maxHeight, untilLive, onOpened }: Surroundings): LiveStream {
  const picture = createPicture();
  const life = new AbortController();
  const state = storeOf<StreamState>({
    phase: 'starting',
    since: performance.now(),
    failure: null,
    sessionId: null,
    quality: null,
  });
  const choice = storeOf(NO_CHOICE);
  let paces: readonly number[] = [];
  let target = 0;
  let lastTime: number | null = null;
  /** Ends what the stream does at present: plays, opens or waits. */
  let attempt = new AbortController();

  const change = (next: Partial<StreamState>) => {
    const now = state.current();
    const since = next.phase && next.phase !== now.phase ? performance.now() : now.since;
    state.emit({ ...now, ...next, since });
  };

  const sourceOf = (address: string, broken: AbortController) => ({
    address,
    onFatal: (what: string) => broken.abort(new Error(`connection to the stream lost: ${what}`)),
    onNewSegment: ({ end, target: longest }: NewSegment) => {
      paces = rememberPace(paces, end - performance.now());
      target = longest;
    },
  });

  async function open(signal: AbortSignal) {
    const answer = await strovia.openStream(streamerId, maxHeight(stream));
    if (answer.ok) onOpened(answer.id, stream);
    signal.throwIfAborted();
    if (!answer.ok) throw new Refused(answer.reason as StreamRefusal);
    change({ sessionId: answer.id });
    const limit = AbortSignal.any([signal, AbortSignal.timeout(PICTURE_MS)]);
    await load(picture, sourceOf(answer.url, attempt), limit);
    change({ quality: qualityOf(answer.url) });
  }

  /** Resolves only by failing: the playlist broke, or the picture stands still although it should play. */
  async function watch(signal: AbortSignal): Promise<never> {
    let movedAt = performance.now();
    let place = -1;
    for (;;) {
      await sleep(LOOK_MS);
      signal.throwIfAborted();
      const player = picture.player();
      const time = player?.time() ?? null;
      if (time !== null) lastTime = time;
      const at = player?.video.currentTime ?? place;
      if (at !== place || picture.isPaused()) movedAt = performance.now();
      else if (player?.video.paused) player.video.play().catch(() => {});
      place = at;
      if (player?.video.ended || performance.now() - movedAt > STILL_MS)
        throw new Error('connection to the stream lost');
    }
  }

  /** Resolves when a player that was given up goes on by itself, as it does once its line is back. */
  async function movesAgain(signal: AbortSignal) {
    const place = () => picture.player()?.video.currentTime ?? 0;
    const from = place();
    while (!signal.aborted && place() - from < MOVED_SECONDS) await sleep(LOOK_MS);
  }

  /** Opens the stream, unless it comes back before that. */
  async function openOrGoOn(signal: AbortSignal) {
    const enough = new AbortController();
    const both = AbortSignal.any([signal, enough.signal]);
    try {
      await Promise.race([open(both), movesAgain(both)]);
      signal.throwIfAborted();
      change({ phase: 'playing', failure: null });
    } finally {
      enough.abort();
    }
  }

  async function pause(ms: number) {
    const over = AbortSignal.any([attempt.signal, AbortSignal.timeout(ms)]);
    await movesAgain(over);
  }

  /** What follows a failure, until it is time to open the stream again. Answers the retries that are used up. */
  async function recover(error: unknown, retries: number): Promise<number> {
    if (error instanceof Refused && error.reason === 'offline') {
      change({ phase: 'offline', failure: null });
      await untilLive(streamerId, attempt.signal);
      return 0;
    }
    if (error instanceof Refused && error.reason === 'no-streamlink') {
      change({ phase: 'no-streamlink', failure: 'tools' });
      await pause(TOOL_MS);
      return 0;
    }
    const wait = RETRIES_MS[retries];
    change({ phase: wait === undefined ? 'failed' : 'reconnecting', failure: failureReason(error) });
    await pause(wait ?? LAST_RETRY_MS);
    return retries + 1;
  }

  async function live() {
    let retries = 0;
    // The tile has to be on the screen first: its size tells the quality.
    await sleep(0);
    while (!life.signal.aborted) {
      const { signal } = attempt;
      try {
        await openOrGoOn(signal);
        const from = performance.now();
        await watch(signal).finally(() => {
          if (performance.now() - from > RECOVERED_MS) retries = 0;
        });
      } catch (error) {
        if (life.signal.aborted) return;
        const why = signal.aborted ? signal.reason : error;
        attempt = new AbortController();
        if (why === AGAIN) change({ phase: 'reconnecting', failure: null });
        retries = why === AGAIN ? 0 : await recover(why, retries);
        if (!attempt.signal.aborted) continue;
        attempt = new AbortController();
        retries = 0;
      }
    }
  }

  async function changeQuality(name: string, isPicked: boolean) {
    const { sessionId } = state.current();
    if (!sessionId) return;
    const picked = isPicked ? name : choice.current().picked;
    choice.emit({ picked, next: name, missed: null });
    const isDone = await goOver(sessionId, name, isPicked).catch((error) => {
      console.warn('[viewer] the quality stays as it was', error);
      return false;
    });
    choice.emit({ picked: choice.current().picked, next: null, missed: isPicked && !isDone ? name : null });
  }

  async function goOver(sessionId: string, name: string, remember: boolean): Promise<boolean> {
    const answer = await strovia.setStreamQuality(sessionId, name, remember);
    if (!answer.ok) return false;
    const broken = new AbortController();
    const limit = AbortSignal.any([attempt.signal, broken.signal, AbortSignal.timeout(SWITCH_MS)]);
    const next = await takeOver(picture, sourceOf(answer.url, broken), limit).catch(() => null);
    void strovia.finishStreamQuality(sessionId, answer.gen, next !== null);
    if (!next) return false;
    broken.signal.addEventListener('abort', () => attempt.abort(broken.signal.reason));
    change({ quality: qualityOf(answer.url) });
    return true;
  }

  const stream: LiveStream = {
    streamerId,
    picture,
    state,
    choice,
    safePace: () => (paces.length ? safePace(paces, target) : null),
    time: () => picture.player()?.time() ?? lastTime,
    reload: () => attempt.abort(AGAIN),
    changeQuality,
    end: () => {
      life.abort();
      attempt.abort();
      picture.destroy();
    },
  };
  void live();
  return stream;
}
