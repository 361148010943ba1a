/*
 * Checks the plain functions behind following cams live, with no process or ffmpeg involved.
 */
import { expect, test } from 'vitest';
import type { SegmentFile } from '../../hls/segment-runs.ts';
import type { KnownCam } from '../memory/positions.ts';
import { mergeCamBoxes } from './live-cams.ts';
import { analysisOf } from './live-facecams.ts';
import { lastSegmentsFor } from './search-live-cams.ts';

const cam = (left: number, kind: KnownCam['kind'] = 'boxed'): KnownCam => ({ box: [left, 0, left + 0.2, 0.2], kind });

test('a clip takes over what was followed in its time, up to its end', () => {
  const segments = [
    { start: 1000, end: 1004, cams: [] },
    { start: 1004, end: 1009.5, cams: [cam(0)] },
  ];
  const seen = { ...cam(0), score: 3 };
  // Times count from the clip's start: 1004 - 1000 gives 4. The last stretch would end at 9.5 and
  // is drawn out to the clip's length of 10.
  expect(analysisOf(segments, 1000, 1010)).toEqual({
    stretches: [{ start: 4, end: 10, cams: [seen] }],
    found: [seen],
    fullframe: false,
    guess: null,
  });
  expect(analysisOf(segments.slice(0, 1), 1000, 1010)).toBeNull();
});

test('a search takes the last seconds that fit together, and adds only framed cams that lie elsewhere', () => {
  const segment = (variant: string): SegmentFile => ({
    ...{ file: '', initFile: null, start: 0, duration: 3, variant, afterBreak: false },
  });
  const [old, now] = [segment('1080p60'), segment('720p60')];
  // Three segments of 3 s make 9, the first sum to reach 8.
  expect(lastSegmentsFor([old, now, now, now, now])).toHaveLength(3);
  // Two newest ones make just 6 s before the variant changes, so nothing is taken.
  expect(lastSegmentsFor([old, old, old, now, now])).toEqual([]);

  const merged = mergeCamBoxes([cam(0)], [cam(0.01), cam(0.5), cam(0.75, 'greenscreen')]);
  expect(merged).toEqual([cam(0), cam(0.5)]);
});
