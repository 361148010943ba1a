import type { Player } from '../../player/player.ts';
import { type Arrival, arrive, BEGINNING } from './arrival.ts';
import { commonPace, playsForItself, steer } from './common-moment.ts';

const EVERY_MS = 100;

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
const arrivals = new WeakMap<HTMLVideoElement, Arrival>();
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
  const { arrival, by } = arrive(arrivals.get(video) ?? BEGINNING, behind, performance.now());
  arrivals.set(video, arrival);
  if (by !== null) return void player.jump(by);
  const speed = steer(behind, video.playbackRate);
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
