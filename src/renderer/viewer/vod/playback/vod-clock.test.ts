import { expect, test } from 'vitest';
import { leadAt, type VodSegment } from './vod-clock.ts';

/** Segments of 10 s that a playlist lists as a little shorter; only some are loaded. */
const listed = (startsAt: Readonly<Record<number, number>>): VodSegment[] =>
  Array.from({ length: 6 }, (_, place) => ({
    playlistOffset: place * 9.9,
    elementaryStreams: {
      audio: null,
      video: startsAt[place] === undefined ? null : { startPTS: startsAt[place], endPTS: 0, startDTS: 0, endDTS: 0 },
      audiovideo: null,
    },
  }));

test.each([
  ['nothing is loaded', {}, 12, null],
  ['in a loaded segment', { 2: 19.8, 3: 29.8 }, 31, 3 * 9.9 - 29.8],
  ['a moment before the first picture', { 2: 19.8 }, 19.79, 0],
  ['over the end of what is loaded', { 1: 10, 2: 20 }, 55, 2 * 9.9 - 20],
])('the VOD says its own time: %s', (_, startsAt, place, lead) => {
  const answer = leadAt(listed(startsAt), place);
  if (lead === null) expect(answer).toBeNull();
  else expect(answer).toBeCloseTo(lead, 9);
});
