import { expect, test } from 'vitest';
import { sampleOverlay, sampleProject, sampleShape, sampleText } from '../project/samples.ts';
import { pinRows, stackLayers, visualRows } from './layer-rows.ts';

test('a stored row holds while it is free, and the rest fill up from the first row', () => {
  const project = sampleProject({
    texts: [sampleText({ id: 'text', row: 1 })],
    overlays: [sampleOverlay({ id: 'picture', row: 1 }), sampleOverlay({ id: 'later', start: 5, row: 1 })],
    shapes: [sampleShape({ id: 'shape' })],
  });
  expect(Object.fromEntries(visualRows(project))).toEqual({ picture: 1, later: 1, shape: 0, text: 2 });
});

test('a fourth graphic at one moment shares the last row', () => {
  const ids = ['d', 'b', 'c', 'a'];
  const project = sampleProject({ overlays: ids.map((id) => sampleOverlay({ id })) });
  expect(Object.fromEntries(visualRows(project))).toEqual({ a: 0, b: 1, c: 2, d: 2 });
  expect(stackLayers(project, project.overlays).map(({ id }) => id)).toEqual(['a', 'b', 'd', 'c']);
});

test('pinning stores the rows shown, and leaves a pinned project alone', () => {
  const project = sampleProject({
    overlays: [sampleOverlay({ id: 'a', row: 0 })],
    texts: [sampleText({ id: 'b' })],
  });
  const pinned = pinRows(project);
  expect(pinned.texts[0]?.row).toBe(1);
  expect(pinned.overlays).toBe(project.overlays);
  expect(pinRows(pinned)).toBe(pinned);
});
