import type { StreamReload } from '../../../../shared/reports/stream-tile.ts';
import type { FailureReason } from '../../../../shared/words/failure.ts';
import { type Store, storeOf } from '../../../stores/store.ts';
import { createPicture, type Picture } from '../../player/picture.ts';
import type { NewSegment } from '../../player/player.ts';
import { load, takeOver } from '../../player/take-over.ts';
import { rememberPace, safePace } from '../sync/common-moment.ts';
import { keepPlaying, Refused } from './keep-playing.ts';
import { firstChoice, keepPick, type QualityChoice } from './quality-choice.ts';

export type Phase = StreamReload['state'];

interface StreamState {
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

/** Nothing of it can be seen now, and perhaps never again. */
export const isOver = ({ state }: LiveStream) => ['offline', 'failed', 'no-streamlink'].includes(state.current().phase);

interface Surroundings {
  /** How tall the picture may be, asked at each opening. */
  maxHeight: (stream: LiveStream) => number;
  /** Resolves when a stream that was offline may be back, and when it is no longer waited for. */
  untilLive: (streamerId: string, signal: AbortSignal) => Promise<void>;
  /** Hears of every opening, also of one that nobody waits for any more. */
  onOpened: (sessionId: string, stream: LiveStream) => void;
}

const PICTURE_MS = 20_000;
const SWITCH_MS = 15_000;

const qualityOf = (url: string) => /\/([^/]+)\.m3u8$/.exec(url)?.[1] ?? null;

export function openLiveStream(streamerId: string, { maxHeight, untilLive, onOpened }: Surroundings): LiveStream {
  const picture = createPicture();
  const choice = storeOf(firstChoice(streamerId));
  const state = storeOf<StreamState>({
    phase: 'starting',
    since: performance.now(),
    failure: null,
    sessionId: null,
    quality: null,
  });
  const change = (next: Partial<StreamState>) => state.emit({ ...state.current(), ...next });
  let paces: readonly number[] = [];
  let target = 0;
  let lastTime: number | null = null;

  const sourceOf = (address: string, onFatal: (error: unknown) => void) => ({
    address,
    onFatal: (what: string) => onFatal(new Error(`connection to the stream lost: ${what}`)),
    onNewSegment: ({ end, target: longest }: NewSegment) => {
      paces = rememberPace(paces, end - performance.now());
      target = longest;
    },
  });

  async function open(signal: AbortSignal) {
    const answer = await strovia.openStream(streamerId, maxHeight(stream));
    if (answer.ok) onOpened(answer.id, stream);
    signal.throwIfAborted();
    if (!answer.ok) throw new Refused(answer.reason);
    change({ sessionId: answer.id });
    const limit = AbortSignal.any([signal, AbortSignal.timeout(PICTURE_MS)]);
    await load(picture, sourceOf(answer.url, course.fail), limit);
    change({ quality: qualityOf(answer.url) });
  }

  const course = keepPlaying({
    picture,
    open,
    untilLive: (signal) => untilLive(streamerId, signal),
    onPhase: (phase, failure) => {
      const { phase: before, since } = state.current();
      change({ phase, failure, since: phase === before ? since : performance.now() });
    },
  });

  async function goOver(sessionId: string, name: string, remember: boolean): Promise<boolean> {
    const answer = await strovia.setStreamQuality(sessionId, name, remember);
    if (!answer.ok) return false;
    const broken = new AbortController();
    const source = sourceOf(answer.url, (error) => broken.abort(error));
    const limit = AbortSignal.any([course.signal(), broken.signal, AbortSignal.timeout(SWITCH_MS)]);
    const next = await takeOver(picture, source, limit).catch(() => null);
    void strovia.finishStreamQuality(sessionId, answer.gen, next !== null);
    if (!next) return false;
    broken.signal.addEventListener('abort', () => course.fail(broken.signal.reason));
    change({ quality: qualityOf(answer.url) });
    return true;
  }

  async function changeQuality(name: string, isPicked: boolean) {
    const { sessionId } = state.current();
    if (!sessionId) return;
    const before = choice.current();
    choice.emit({ ...before, ...(isPicked && { picked: name }), next: name, missed: null });
    const isDone = await goOver(sessionId, name, isPicked).catch((error) => {
      console.warn('[viewer] the quality stays as it was', error);
      return false;
    });
    const missed = isPicked && !isDone ? name : null;
    if (isPicked && isDone) keepPick(streamerId, name);
    choice.emit({ ...choice.current(), ...(missed && { picked: before.picked }), next: null, missed });
  }

  const stream: LiveStream = {
    streamerId,
    picture,
    state,
    choice,
    safePace: () => (paces.length ? safePace(paces, target) : null),
    time: () => {
      lastTime = picture.player()?.time() ?? lastTime;
      return lastTime;
    },
    reload: course.again,
    changeQuality,
    end: () => {
      course.end();
      picture.destroy();
    },
  };
  return stream;
}
