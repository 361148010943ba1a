import { knownGpuRenderer } from '../../../stores/gpu-renderer.ts';
import { session } from '../session/session.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { wantedQuality } from '../stream/quality-choice.ts';
import {
  type Ceiling,
  ceilingWithoutCard,
  heightFor,
  isLowered,
  lower,
  NO_CEILING,
  qualityUpTo,
  raise,
  stepsBelow,
  type Wanted,
} from './heights.ts';
import { NO_DROPS, watchDrops } from './watch-drops.ts';
import { calmed, NO_STALLS, stalled } from './watch-stalls.ts';

/** Keeps every stream in the quality that its place, the computer and the line ask for. */

const CHECK_MS = 5000;
/** After a change of the layout, which may be followed by another. */
const SETTLE_MS = 3000;
/** What has just failed would fail again, and each try loads a second player. */
const MISSED_MS = 60_000;

const followed = new Map<LiveStream, Followed>();
interface Followed {
  stalls: typeof NO_STALLS;
  /** Frames drawn and dropped up to the last check, of the video element that then played. */
  counted?: { video: HTMLVideoElement; total: number; dropped: number };
  qualities?: readonly string[];
  /** When a change of the quality last came to nothing. */
  missedAt: number;
}

let ceiling: Ceiling = NO_CEILING;
let drops = NO_DROPS;
let begunFor = '';
let timer: ReturnType<typeof setInterval> | undefined;
let settling: ReturnType<typeof setTimeout> | undefined;
let isAdjusting = false;

/** How many device pixels high the whole picture is drawn; "Fill" draws more of them than show. */
function drawnHeight({ picture }: LiveStream): number {
  const { element } = picture;
  const { width, height } = element.getBoundingClientRect();
  const video = picture.player()?.video;
  const shape = video?.videoHeight ? video.videoWidth / video.videoHeight : 16 / 9;
  const fits = (element.classList.contains('sv-fill') ? Math.max : Math.min)(height, width / shape);
  return fits * (element.ownerDocument.defaultView?.devicePixelRatio ?? 1);
}

const bigOne = () => {
  const { layout, main } = session.current();
  return layout === 'focus' && followed.size > 2 ? main : null;
};

const choiceOf = ({ choice }: LiveStream) => wantedQuality(choice.current());

/** How tall the picture would be if nothing spoke against it. */
function wantedHeight(stream: LiveStream): number {
  const choice = choiceOf(stream);
  return choice === 'auto' ? heightFor(drawnHeight(stream)) : Number.parseInt(choice, 10);
}

function wanted(): Wanted {
  const big = bigOne();
  const heights = [...followed.keys()].map((stream) => ({ stream, height: wantedHeight(stream) }));
  return {
    main: heights.find(({ stream }) => stream.streamerId === big)?.height ?? null,
    others: heights.filter(({ stream }) => stream.streamerId !== big).map(({ height }) => height),
  };
}

/** Without a graphics card, another number of pictures or another layout begins with what a processor can draw. */
function beginAnew() {
  const stage = `${followed.size} ${bigOne()}`;
  if (stage === begunFor || !/swiftshader|llvmpipe/i.test(knownGpuRenderer() ?? '')) return;
  begunFor = stage;
  ceiling = ceilingWithoutCard(wanted());
}

const ceilingOf = ({ streamerId }: LiveStream) => (streamerId === bigOne() ? ceiling.main : ceiling.others);

/** A quality that the user picked for this very stream holds whatever it costs. */
function pickedQuality({ choice }: LiveStream): string | null {
  const { picked } = choice.current();
  return picked === 'auto' ? null : picked;
}

function heightLimit(stream: LiveStream): number {
  if (pickedQuality(stream)) return wantedHeight(stream);
  const height = Math.min(wantedHeight(stream), ceilingOf(stream));
  return choiceOf(stream) === 'auto' ? stepsBelow(height, followed.get(stream)?.stalls.down ?? 0) : height;
}

/** For the opening of a stream, which goes by what was last picked for any. */
export function maxHeight(stream: LiveStream): number {
  beginAnew();
  return heightLimit(stream);
}

export async function qualitiesOf(stream: LiveStream): Promise<readonly string[]> {
  const { sessionId } = stream.state.current();
  const known = followed.get(stream);
  if (!sessionId) return [];
  const qualities = known?.qualities?.length ? known.qualities : await strovia.streamQualities(sessionId);
  if (known) known.qualities = qualities;
  return qualities;
}

/** The share of all frames that was not drawn since the last check. */
function shareDropped(): number {
  let [drawn, dropped] = [0, 0];
  for (const [stream, entry] of followed) {
    const video = stream.picture.player()?.video;
    if (!video || video.paused) continue;
    const { totalVideoFrames: total, droppedVideoFrames } = video.getVideoPlaybackQuality();
    if (entry.counted?.video === video) {
      drawn += total - entry.counted.total;
      dropped += droppedVideoFrames - entry.counted.dropped;
    }
    entry.counted = { video, total, dropped: droppedVideoFrames };
  }
  return drawn > 0 ? dropped / drawn : 0;
}

function checkDrops() {
  if (document.visibilityState === 'hidden') return;
  const { drops: next, step } = watchDrops(drops, shareDropped(), performance.now());
  drops = next;
  if (step < 0) ceiling = lower(ceiling, wanted());
  if (step > 0 && isLowered(ceiling)) ceiling = raise(ceiling, wanted());
}

async function adjust(stream: LiveStream, entry: Followed) {
  const { phase, quality } = stream.state.current();
  const isBusy = phase !== 'playing' || stream.choice.current().next !== null || stream.picture.isPaused();
  if (isBusy || !drawnHeight(stream) || performance.now() - entry.missedAt < MISSED_MS) return;
  const qualities = await qualitiesOf(stream);
  const picked = qualities.find((name) => name === pickedQuality(stream));
  const best = picked ?? qualityUpTo(qualities, heightLimit(stream));
  if (!best || best === quality) return;
  await stream.changeQuality(best, false);
  if (stream.state.current().quality !== best) entry.missedAt = performance.now();
}

/** One after the other: each change loads a second player. */
async function adjustAll() {
  if (isAdjusting) return;
  isAdjusting = true;
  beginAnew();
  for (const [stream, entry] of followed) {
    await adjust(stream, entry).catch((error) => console.warn('[viewer] the quality stays as it is', error));
  }
  isAdjusting = false;
}

function check() {
  checkDrops();
  for (const entry of followed.values()) entry.stalls = calmed(entry.stalls, performance.now());
  void adjustAll();
}

/** Pictures have got other places. */
function lookAgainSoon() {
  clearTimeout(settling);
  settling = setTimeout(() => void adjustAll(), SETTLE_MS);
}

/** Looks after a stream's quality until the returned function is called. */
export function keepQuality(stream: LiveStream) {
  const entry: Followed = { stalls: NO_STALLS, missedAt: Number.NEGATIVE_INFINITY };
  followed.set(stream, entry);
  const listening = new AbortController();
  const onWaiting = ({ target }: Event) => {
    const player = stream.picture.player();
    if (target !== player?.video || player.video.seeking || stream.state.current().phase !== 'playing') return;
    entry.stalls = stalled(entry.stalls, performance.now());
  };
  stream.picture.element.addEventListener('waiting', onWaiting, { capture: true, signal: listening.signal });
  const places = new ResizeObserver(lookAgainSoon);
  places.observe(stream.picture.element);
  timer ??= setInterval(check, CHECK_MS);
  return () => {
    listening.abort();
    places.disconnect();
    followed.delete(stream);
    if (followed.size) return;
    clearInterval(timer);
    timer = undefined;
  };
}
