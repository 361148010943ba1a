import type { Player } from '../../player/player.ts';
import { commonPace, playsForItself, steer } from './common-moment.ts';

const EVERY_MS = 100;
/** Off by less than this, a player finds its way by its speed alone. */
const NEAR_MS = 100;
/** A jump takes a while, and how long shows only where it ends; the next one reckons with it. */
const JUMPS = 3;
const JUMP_TAKES_MS = 50;
/** One that was held up by more than this would need many seconds: it jumps again, but not all the time. */
const FAR_MS = 250;
const SETTLED_MS = 3000;

/** A stream that is kept in step with the others. */
interface Follower {
  /** null while it shows nothing that could be steered. */
  readonly player: () => Player | null;
  /** The pace that it can keep up with; null until its first playlist. */
  readonly safePace: () => number | null;
  /** Milliseconds by which its clock leads the moment that is heard. */
  readonly soundShift: () => number;
}

const followers = new Set<Follower>();
/** How players get to the moment that have just begun, or were held up. */
const arrivals = new WeakMap<HTMLVideoElement, { jumps: number; takes: number; jumpedAt: number }>();
let isOn = true;
let moment: number | null = null;
let timer: ReturnType<typeof setInterval> | undefined;

/** Where a player is that can be steered now, on the clock that all share. */
function placeNow({ player, soundShift }: Follower, now: number) {
  const playing = player();
  const time = playing?.time();
  if (!playing || !time) return null;
  const { paused, seeking, readyState } = playing.video;
  if (paused || seeking || readyState < HTMLMediaElement.HAVE_FUTURE_DATA) return null;
  return { player: playing, pace: time - soundShift() - now };
}

function steerTo(to: number, { player, pace }: { player: Player; pace: number }) {
  const { video } = player;
  const behind = to - pace;
  const { jump, speed } = steer(behind, video.playbackRate);
  const now = performance.now();
  const before = arrivals.get(video);
  const isHeldUp = before && Math.abs(behind) > FAR_MS && now - before.jumpedAt > SETTLED_MS;
  const arrival = jump || isHeldUp ? undefined : before;
  const { jumps, takes, jumpedAt } = arrival ?? { jumps: 0, takes: JUMP_TAKES_MS, jumpedAt: now };
  if (jumps < JUMPS && Math.abs(behind) > NEAR_MS) {
    const reckoned = jumps ? takes + behind : takes;
    arrivals.set(video, { jumps: jumps + 1, takes: reckoned, jumpedAt: now });
    player.jump(behind + reckoned);
    return;
  }
  arrivals.set(video, { jumps: JUMPS, takes, jumpedAt });
  if (video.playbackRate !== speed) video.playbackRate = speed;
}

function keepInStep() {
  const now = performance.now();
  const paced = [...followers].flatMap((follower) => {
    const safe = follower.safePace();
    return safe === null ? [] : [{ follower, safe: safe - follower.soundShift(), place: placeNow(follower, now) }];
  });
  const safe = paced.map((each) => each.safe);
  // The first one to play stays where it is if the others can follow.
  const first = paced.find(({ place }) => place)?.place?.pace ?? null;
  moment = isOn && paced.length > 1 ? commonPace(moment ?? first, safe) : null;
  for (const { safe: own, place } of paced) {
    if (!place) continue;
    if (moment !== null && !playsForItself(own, safe)) steerTo(moment, place);
    else if (place.player.video.playbackRate !== 1) place.player.video.playbackRate = 1;
  }
}

function run() {
  clearInterval(timer);
  timer = followers.size ? setInterval(keepInStep, EVERY_MS) : undefined;
}

/** Keeps a stream on the same moment as all the others that follow, until the returned function is called. */
export function follow(follower: Follower) {
  followers.add(follower);
  run();
  return () => {
    followers.delete(follower);
    run();
  };
}

/** Off lets every stream go at once, at its own speed. */
export function setStreamSync(on: boolean) {
  isOn = on;
  keepInStep();
}
