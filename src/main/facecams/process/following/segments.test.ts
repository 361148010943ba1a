/*
 * Checks how flags for each sample become stretches, with and without hints from single moments,
 * and how strengths become flags. Series are drawn as text, `#` where a cam shows, and stretches
 * are compared as text of start, end and cams.
 */
import { expect, test } from 'vitest';
import type { CamCandidate } from '../boxed/cam-candidate.ts';
import { momentHints } from './hints.ts';
import { camOnSeries } from './on-series.ts';
import { stretchesFromSeries } from './segments.ts';

const flags = (text: string) => Array.from(text, (sign) => sign === '#');
const segments = (...args: Parameters<typeof stretchesFromSeries>) =>
  stretchesFromSeries(...args).map(({ start, end, cams }) => `${start}-${end}: ${cams}`);

test.each<[string, string[], string[]]>([
  ['a cam that comes back was there all along', ['###...###'], ['0-9: 0']],
  ['one that comes late is not there before', ['...######'], ['0-3: ', '3-9: 0']],
  ['cams that take turns', ['####.....', '....#####'], ['0-4: 0', '4-9: 1']],
  [
    'of many changes the shortest stretches go first',
    ['#####...........', '.....#..........', '......####......', '..........##....', '............####'],
    ['0-6: 0', '6-10: 2', '10-12: 3', '12-16: 4'],
  ],
])('%s', (_, series, expected) => {
  // In the last case five segments exceed the four that three changes allow. The shortest, 5-6,
  // joins the one before, and cam 0 shows in 5 of those 6 samples.
  expect(segments(series.map(flags), 3)).toEqual(expected);
});

test('what the moments saw goes before what the samples say', () => {
  const cam = (left: number): CamCandidate => ({
    ...{ box: [left, 0, left + 0.2, 0.2], kind: 'boxed', score: 1, detail: {} },
  });
  const moment = (...cams: CamCandidate[]) => ({ layout: 'overlay' as const, cams });
  const full = { layout: 'fullframe' as const, cams: [] };
  const boxed = [cam(0), cam(0.5)];
  const hintsFor = (...frames: Parameters<typeof momentHints>[0]) => momentHints(frames, boxed, [1, 4, 7], 1);
  const nothing = [flags('.........'), flags('.........')];

  // All three moments see cam 0, so the series are not even looked at.
  const steady = hintsFor(moment(cam(0.01)), moment(cam(0)), moment(cam(0)));
  expect(segments([flags('#........'), flags('.........')], 3, steady)).toEqual(['0-9: 0']);
  const changes = hintsFor(moment(cam(0)), moment(cam(0)), moment(cam(0.5)));
  // Cam 0 is seen at 1 and 4 and filled in between. Sample 0 joins it to keep the limit, and the
  // empty 5-7 takes over its cams; the empty end stays.
  expect(segments(nothing, 3, changes)).toEqual(['0-7: 0', '7-8: 1', '8-9: ']);
  // Where the streamer fills the frame, there is no cam, whatever is drawn there.
  const absent = hintsFor(moment(cam(0)), full, full);
  expect(segments([flags('#########')], 9, absent)).toEqual(['0-4: 0', '4-5: ', '5-7: 0', '7-8: ', '8-9: 0']);
});

test('a cam shows where it is framed nearly as well as at its best', () => {
  const series = [0.97, 0.96, 0.6, 0.97, 0.95, 0.6, 0.6, 0.6];
  // A width of 2 looks at one neighbour on each side: the lone 0.6 at place 2 is outvoted by both,
  // while the one at place 5 has just one good neighbour.
  const [on] = camOnSeries([series, []], { track_ratio: 0.75, track_smooth: 1.5 }, 1);
  expect(on).toEqual([true, true, true, true, true, false, false, false]);
  // A best of zero counts as never shown.
  expect(camOnSeries([[0, 0]], { track_ratio: 0.75, track_smooth: 1.5 }, 1)).toEqual([[false, false]]);
});
