import type { Fragment } from 'hls.js';

/** What the clock needs to know of a segment; the library has more. */
export type ClockSegment = Pick<Fragment, 'programDateTime' | 'duration' | 'elementaryStreams'>;

/** Where a segment's first picture stands in the video element, in seconds; null before it is loaded. */
export function pictureStart({ elementaryStreams }: Pick<ClockSegment, 'elementaryStreams'>): number | null {
  // Fragmented MP4 is read as one track. Not the segment's own start: there its sound begins, a moment earlier.
  const pictures = elementaryStreams.video ?? elementaryStreams.audiovideo;
  return pictures?.startPTS ?? null;
}

/** A player may stand a little before the first picture: where the sound begins, or half a step of its clock earlier. */
const EARLY_SECONDS = 0.1;

/** What the playlist's own clock (epoch ms) says at a place of the video element; null while no picture is loaded. */
export function clockAt(segments: readonly ClockSegment[], place: number): number | null {
  const segment = segments.findLast(
    (each) => (pictureStart(each) ?? Number.POSITIVE_INFINITY) <= place + EARLY_SECONDS,
  );
  if (!segment?.programDateTime) return null;
  return segment.programDateTime + (place - (pictureStart(segment) ?? 0)) * 1000;
}

/**
 * As `clockAt`, by the playlist alone: right but for a moment, and also where nothing is loaded, or where the playlist has
 * gone on from while the picture still plays.
 */
export function listedAt(segments: readonly (ClockSegment & Pick<Fragment, 'start'>)[], place: number) {
  const segment = segments.findLast(({ start }) => start <= place) ?? segments[0];
  if (!segment?.programDateTime) return null;
  return segment.programDateTime + (place - (pictureStart(segment) ?? segment.start)) * 1000;
}

/** The seconds from the playlist's beginning to a time of its clock; null where the playlist doesn't reach. */
export function placeOf(segments: readonly ClockSegment[], time: number): number | null {
  const first = segments[0]?.programDateTime;
  const last = segments.at(-1);
  if (!first || !last?.programDateTime) return null;
  return time >= first && time < last.programDateTime + last.duration * 1000 ? (time - first) / 1000 : null;
}
