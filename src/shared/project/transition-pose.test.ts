import { expect, test } from 'vitest';
import { blockSample, pixelGrid } from './pixelate.ts';
import { TRANSITION_LOOKS, type Transition } from './transition.ts';
import { type Pose, transitionPose } from './transition-pose.ts';

const isGone = ({ opacity, x, y }: Pose) => opacity === 0 || Math.abs(x) === 1 || Math.abs(y) === 1;
const isInPlace = ({ opacity, x, y, blur, dim }: Pose) =>
  opacity === 1 && [x, y, blur, dim].every((value) => Math.abs(value) < 1e-9);

test.each(TRANSITION_LOOKS)('%s begins with the outgoing picture alone and ends with the incoming one', (look) => {
  const first = transitionPose({ look }, 0, 0);
  expect(isInPlace(first.a) && isGone(first.b)).toBe(true);
  const last = transitionPose({ look }, 1, 0.3);
  // The incoming picture covers the outgoing one wherever that has not left.
  expect(isInPlace(last.b)).toBe(true);
  expect([first.white, last.white]).toEqual([0, 0]);
});

test.each<[Pick<Transition, 'look' | 'direction'>, number, object]>([
  [{ look: 'black' }, 0.5, { a: { opacity: 0 }, b: { opacity: 0 } }],
  [{ look: 'flash' }, 0.5, { a: { opacity: 0 }, b: { opacity: 1 }, white: 1 }],
  [{ look: 'flash' }, 0.49, { a: { opacity: 1 }, b: { opacity: 0 } }],
  [{ look: 'slide' }, 1, { a: { x: -1 } }],
  [{ look: 'slide', direction: 'down' }, 0.25, { a: { y: 0.0625 }, b: { y: -0.9375 } }],
  [{ look: 'cover' }, 1, { a: { y: -0.08, dim: 0.5 } }],
  [{ look: 'cover' }, 0, { b: { y: 1 } }],
  [{ look: 'crossfade', direction: 'up' }, 0.5, { a: { x: 0, y: 0 }, b: { y: 0, opacity: 0.5 } }],
  [{ look: 'pixelate' }, 0.5, { b: { pixel: 1 / 9 } }],
])('%o at %d', (transition, p, expected) => {
  expect(transitionPose(transition, p, 0)).toMatchObject(expected);
});

test('glitch and shake hold still within a step', () => {
  const glitch = (seconds: number) => transitionPose({ look: 'glitch' }, 0.4, seconds).a;
  expect(glitch(0.04)).toEqual(glitch(0.079));
  expect(glitch(0.08)).not.toEqual(glitch(0.079));
  expect(glitch(0).bands).toHaveLength(4);
});

test('pixelation counts whole blocks and samples their middles', () => {
  expect(pixelGrid(1 / 9, 1080, 1920)).toEqual({ across: 9, down: 16 });
  expect(pixelGrid(0, 1080, 1920)).toBeUndefined();
  expect([0, 119, 120, 1079].map((position) => blockSample(position, 9, 1080))).toEqual([60, 60, 180, 1020]);
});
