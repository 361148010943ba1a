/*
 * Feeds drawn pictures to a live tracker on a made-up clock, one every two seconds, and checks its
 * stretches, its sample counts and when it asks for a new search. The steps build on each other,
 * as the tracker keeps its samples throughout.
 */
import { expect, test } from 'vitest';
import type { Box, Frame } from '../frames/frame.ts';
import { FRAME_BYTES, FRAME_HEIGHT, FRAME_WIDTH } from '../frames/frame.ts';
import type { FollowedCam } from '../messages.ts';
import { loadOpenCv } from '../window/opencv.ts';
import { createLiveTracker } from './live-tracker.ts';

const CORNER: Box = [0.7, 0.1, 0.9, 0.4];
const OTHER: Box = [0.1, 0.6, 0.3, 0.9];
const cams: FollowedCam[] = [CORNER, OTHER].map((box) => ({ box, kind: 'boxed' }));

/** A grey picture with some framed boxes in it. */
function pictureOf(...boxes: readonly Box[]): Frame {
  const frame = new Uint8Array(FRAME_BYTES).fill(90);
  for (const [x0, y0, x1, y1] of boxes) {
    for (let y = Math.round(y0 * FRAME_HEIGHT); y < y1 * FRAME_HEIGHT; y += 1) {
      frame.fill(
        220,
        3 * (y * FRAME_WIDTH + Math.round(x0 * FRAME_WIDTH)),
        3 * (y * FRAME_WIDTH + Math.round(x1 * FRAME_WIDTH)),
      );
    }
  }
  return frame;
}

test('the cams of a stream are followed by single frames, until others may have come', async () => {
  const { cv } = await loadOpenCv();
  const tracker = createLiveTracker(cams);
  expect(tracker.needsSearch()).toBe(false);
  expect(tracker.stretches(0, 10)).toEqual([]);
  const show = (from: number, to: number, ...boxes: readonly Box[]) => {
    for (let time = from; time < to; time += 2) tracker.push(cv, pictureOf(...boxes), time);
  };
  show(1000, 1020, CORNER);
  show(1020, 1040, OTHER);
  // The samples at 1002, 1004 and 1006.
  expect(tracker.samplesIn(1001, 1007)).toBe(3);
  // The outer ends are the times asked for; the cut between is the time of the first sample with
  // the other cam.
  expect(tracker.stretches(1009, 1033)).toEqual([
    { start: 1009, end: 1020, cams: [cams[0]] },
    { start: 1020, end: 1033, cams: [cams[1]] },
  ]);
  expect(tracker.needsSearch()).toBe(false);
  // No box is drawn from 1040 to 1062, so the last 20 seconds show neither cam.
  show(1040, 1064);
  expect(tracker.needsSearch()).toBe(true);
  // The past is forgotten after five minutes.
  show(1322, 1324, CORNER);
  // The sample at 1322 keeps those from 1022 on, and five of them lie up to 1030.
  expect(tracker.samplesIn(0, 1030)).toBe(5);
  expect(createLiveTracker([]).needsSearch()).toBe(true);
});
