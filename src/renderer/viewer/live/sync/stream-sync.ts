import type { Player } from '../../player/player.ts';
import { commonPace, playsForItself, steer } from './common-moment.ts';

const EVERY_MS = 100;

/** A stream that is kept in step with the others. */
export interface Follower {
  /** null while it shows nothing that could be steered. */
  readonly player: () => Player | null;
  /** The pace that it can keep up with; null until its first playlist. */
  readonly safePace: () => number | null;
  /** Milliseconds by which its clock leads the moment that is heard. */
  readonly soundShift: () => number;
}

const followers = new Set<Follower>();
let isOn = true;
let moment: number | null = null;
let timer: ReturnType<typeof setInterval> | undefined;

function release({ player }: Follower) {
  const video = player()?.video;
  if (video) video.playbackRate = 1;
}

function keepInStep() {
  const now = performance.now();
  const places = [...followers].flatMap((follower) => {
    const pace = follower.safePace();
    return pace === null ? [] : [{ follower, pace: pace - follower.soundShift() }];
  });
  const safe = places.map(({ pace }) => pace);
  moment = isOn && places.length > 1 ? commonPace(moment, safe) : null;
  for (const { follower, pace } of places) {
    const player = follower.player();
    const time = player?.time();
    if (!player || !time) continue;
    const { video } = player;
    if (video.paused || video.seeking || video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA) continue;
    if (moment === null || playsForItself(pace, safe)) {
      if (video.playbackRate !== 1) video.playbackRate = 1;
      continue;
    }
    const { jump, speed } = steer(moment + now - (time - follower.soundShift()), video.playbackRate);
    if (jump) player.jump(jump);
    if (video.playbackRate !== speed) video.playbackRate = speed;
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
  if (!on) for (const follower of followers) release(follower);
}
