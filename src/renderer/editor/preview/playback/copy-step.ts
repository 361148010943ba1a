import { clamp } from '../../../../shared/clamp.ts';
import type { Clip } from '../../../../shared/project/clip.ts';
import { sourceAt } from '../../../../shared/project/time.ts';
import { elementRate } from './element-rate.ts';
import type { Film } from './film.ts';
import { PLAY_BEFORE } from './staging.ts';

/** A copy further off than this, in seconds, is sought instead of played faster or slower. */
const JUMP_DRIFT = 0.3;
const CATCH_UP = { gain: 2, most: 0.15 };
const STILL_SLACK = 0.01;
/** A video shows nothing at its very end. */
const LAST_FRAME = 0.03;

interface Moment {
  /** The incoming piece, and when its transition begins. */
  clip: Clip;
  from: number;
  /** Seconds of the piece's file. */
  length: number;
  time: number;
  playing: boolean;
  rate: number;
}

interface CopyStep {
  isRunning: boolean;
  rate: number;
  seek?: number;
}

/** Keeps the copy of an incoming piece beside the playhead; before its turn it waits on the frame that it begins with. */
export function copyStep({ clip, from, length, time, playing, rate }: Moment, film: Film): CopyStep {
  const begins = from - PLAY_BEFORE;
  // Ahead of its cut a piece shows what its file has before its in-point.
  const source = sourceAt(clip, Math.max(time, begins));
  const end = length - LAST_FRAME;
  const want = clamp(source, 0, Math.max(0, end));
  const pace = rate * clip.speed;
  const drift = film.currentTime - want;
  const isRunning = playing && time >= begins && source >= 0 && source <= end;
  if (!isRunning) {
    return { isRunning, rate: elementRate(pace), ...(Math.abs(drift) > STILL_SLACK && { seek: want }) };
  }
  const slower = clamp(CATCH_UP.gain * drift, -CATCH_UP.most, CATCH_UP.most);
  const isFar = !film.seeking && Math.abs(drift) > JUMP_DRIFT;
  return { isRunning, rate: elementRate(pace * (1 - slower)), ...(isFar && { seek: want }) };
}
