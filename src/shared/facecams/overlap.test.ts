import { expect, test } from 'vitest';
import type { Cam } from '../project/facecam.ts';
import { boxIoU, containment } from './overlap.ts';

test.each<[string, Cam['box'], Cam['box'], number, number]>([
  ['the same box', [0, 0, 0.5, 0.5], [0, 0, 0.5, 0.5], 1, 1],
  ['boxes that only touch', [0, 0, 0.5, 0.5], [0.5, 0, 1, 0.5], 0, 0],
  ['one inside the other', [0, 0, 1, 1], [0.25, 0.25, 0.75, 0.75], 0.25, 1],
  ['half over each other', [0, 0, 0.5, 1], [0.25, 0, 0.75, 1], 1 / 3, 0.5],
  ['a box without an area', [0, 0, 1, 1], [0.5, 0.5, 0.5, 0.5], 0, 0],
])('%s', (_, one, other, iou, contained) => {
  expect(boxIoU(one, other)).toBeCloseTo(iou);
  expect(containment(one, other)).toBeCloseTo(contained);
});
