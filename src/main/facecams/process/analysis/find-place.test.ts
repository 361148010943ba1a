import { expect, test } from 'vitest';
import type { Box } from '../frames/frame.ts';
import { choosePlace } from './find-place.ts';

const framed = (left: number, ml: number, support: number) => ({
  box: [left, 0, left + 0.2, 0.30001] as Box,
  ...{ ml, support },
});
const face: Box = [0.02, 0.02, 0.06, 0.1];

test.each([
  ['the frame that the model takes for a cam', [framed(0.1, -1, 3), framed(0.5, 0, 2)], [[face]], 'frame', 0.5],
  ['else a cam around the face, inside the picture', [framed(0.5, -1, 3)], [[face], [face]], 'face', 0],
  ['else the frame seen most', [framed(0.1, -1, 2), framed(0.5, -2, 3)], [[], []], 'frame', 0.5],
  ['else the usual place', [], [[]], 'usual', 0],
])('%s', (_, clusters, faces, why, left) => {
  const place = choosePlace(clusters, faces);
  expect(place).toMatchObject({ why, box: { 0: left } });
  for (const edge of place.box) expect(edge).toBe(Math.round(edge * 10_000) / 10_000);
});
