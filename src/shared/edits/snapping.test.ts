import { expect, test } from 'vitest';
import { sampleClip, sampleFacecam, sampleProject } from '../project/samples.ts';
import { editPoints, snap, snapPoints } from './snapping.ts';

test('a time snaps to the nearest point that is closer than the tolerance', () => {
  expect(snap(10, [9.5, 10.5], 1)).toBe(9.5);
  expect(snap(10, [9.5, 10.2], 1)).toBe(10.2);
  expect(snap(10, [11], 1)).toBe(10);
});

test('cuts of every lane are edit points, and all but those of the dragged item draw it', () => {
  const project = sampleProject({
    video: [sampleClip({ id: 'clip', start: 1, duration: 4 })],
    facecams: [sampleFacecam({ start: 1, duration: 7 })],
  });
  expect(editPoints(project)).toEqual([0, 1, 5, 8]);
  expect(snapPoints(project, 'clip', 3)).toEqual([0, 3, 1, 8]);
});
