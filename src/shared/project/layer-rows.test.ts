import { expect, test } from 'vitest';
import { stackLayers, visualRows } from './layer-rows.ts';
import { sampleOverlay, sampleProject, sampleShape, sampleText } from './samples.ts';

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
