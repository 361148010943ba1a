import { clamp } from '../../../../shared/clamp.ts';
import type { Clip } from '../../../../shared/project/clip.ts';
import { sourceAt, timelineAt } from '../../../../shared/project/time.ts';
import { elementRate } from './element-rate.ts';
import { type Film, hasFrame } from './film.ts';

/**
 * After a join the main picture takes the place back from the copy: its video goes to the incoming piece, a little
 * ahead of the playhead since seeking takes a while, and falls into step. The copy goes once that is so.
 */

const HAND_LEAD = 0.3;
export const MAX_LEAD = 1;
/** How far off, in seconds, still shows the right frame. */
const IN_STEP = 0.03;
const CATCH_UP = { gain: 5, most: 0.5 };

/** How far ahead to send a video whose last search took so many seconds. */
export const handLead = (took: number) => clamp(1.5 * took + 0.1, HAND_LEAD, MAX_LEAD);

export interface HandBack {
  key: string;
  /** Looks in a row that found the right frame. */
  settled: number;
  /** Seconds by which the video is sent ahead. */
  lead: number;
  wasSent: boolean;
}

export const startHandBack = (key: string, took: number): HandBack => ({
  key,
  settled: 0,
  lead: handLead(took),
  wasSent: false,
});

interface Moment {
  /** The incoming piece. */
  clip: Clip;
  time: number;
  /** Seconds of the timeline that this look covers. */
  step: number;
  rate: number;
  playing: boolean;
  film: Film;
  /** Seconds that the video's last search took. */
  took: number;
}

/** What the video is to do. */
type Order = { seek: number } | { rate: number } | 'wait';

/** Two looks in a row must have found the right frame while it plays; a still one has only to be right. */
function settle(record: HandBack, isRight: boolean, playing: boolean) {
  const settled = isRight ? record.settled + 1 : 0;
  return { record: { ...record, settled }, isDone: settled >= (playing ? 2 : 1) };
}

/** A still picture is back as soon as it is decoded. */
export const handBackStill = settle;

export function handBack(record: HandBack, moment: Moment): { record: HandBack; order?: Order; isDone: boolean } {
  const { clip, time, step, rate, playing, film, took } = moment;
  if (film.seeking) return { record: { ...record, settled: 0 }, isDone: false };

  const off = timelineAt(clip, film.currentTime) - time;
  const isLost = playing ? off < -Math.max(0.1, 2 * step) || off > record.lead * rate + 0.1 : Math.abs(off) > IN_STEP;
  if (isLost) {
    const lead = record.wasSent ? clamp(2 * record.lead, handLead(took), MAX_LEAD) : record.lead;
    const seek = sourceAt(clip, playing ? time + lead * rate : time);
    return { record: { ...record, settled: 0, lead, wasSent: true }, order: { seek }, isDone: false };
  }

  const isRight = Math.abs(off) <= IN_STEP && !(playing && film.paused) && hasFrame(film);
  const looked = settle(record, isRight, playing);
  if (!playing) return looked;
  if (off > step + 0.02) return { ...looked, order: 'wait' };
  const slower = looked.isDone ? 0 : clamp(CATCH_UP.gain * off, -CATCH_UP.most, CATCH_UP.most);
  return { ...looked, order: { rate: elementRate(rate * clip.speed * (1 - slower)) } };
}
