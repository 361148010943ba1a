import { clamp } from '../../../shared/clamp.ts';
import { FRAME_EVERY, FRAMES_PER_PART, PART_SECONDS } from '../../../shared/highlights/limits.ts';
import type { PartWord } from '../../../shared/highlights/service-requests.ts';

/** Where the frames, pieces and words of a VOD lie. Times are in seconds. */

const FIRST_FRAME_AT = 5;
/** So much more is heard before and after each piece, for no word to be cut. */
export const OVERLAP_SECONDS = 15;

/** Where the work on a part begins. */
export const partFrom = (part: number) => Math.max(0, part * PART_SECONDS - OVERLAP_SECONDS);

/** Uploaded frames are numbered through the whole VOD. */
export const frameTime = (frame: number) => FIRST_FRAME_AT + FRAME_EVERY * frame;
export const frameAfter = (time: number) => Math.max(0, Math.ceil((time - FIRST_FRAME_AT) / FRAME_EVERY));

/** How many frames belong to a part. */
export const framesInPart = (part: number, end: number, isLast: boolean) =>
  isLast
    ? clamp(Math.ceil((end - part * PART_SECONDS - FIRST_FRAME_AT) / FRAME_EVERY), 0, FRAMES_PER_PART)
    : FRAMES_PER_PART;

const toHundredths = (time: number) => Math.round(time * 100) / 100;

/** A heard word as it is sent. */
export function partWord(text: string, start: number, end: number): PartWord {
  const s = toHundredths(start);
  return { w: text.slice(0, 200), s, e: Math.max(s, toHundredths(end)) };
}

export const wordsBetween = (words: readonly PartWord[], from: number, to: number): PartWord[] =>
  words.filter(({ s }) => s >= from && s < to).sort((one, other) => one.s - other.s);
