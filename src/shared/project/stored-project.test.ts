import { expect, test } from 'vitest';
import { parseProject } from './parse.ts';
import { sampleClip, sampleFacecam, sampleProject } from './samples.ts';
import { storedProject } from './stored-project.ts';

test('what clips and facecam blocks are like in other looks is stored with each look, and read back onto them', () => {
  const { settings } = sampleProject();
  const look = { settings, texts: [], overlays: [], shapes: [], media: [] };
  const zoomed = { zoom: 3, x: 40, y: 50 };
  const free = { layout: 'free' as const, band: 50, places: [{ x: 10, y: 10, w: 30 }, null] };
  const project = sampleProject({
    video: [
      sampleClip({ id: 'a', inLooks: { 'two/cam': zoomed, 'three/plain': { ...zoomed, zoom: 1 } } }),
      sampleClip({ id: 'b', start: 10 }),
      sampleClip({ id: 'c', start: 20, inLooks: { 'two/cam': zoomed } }),
    ],
    facecams: [sampleFacecam({ id: 'cam', inLooks: { 'two/cam': free } })],
    versions: { 'two/cam': look, 'three/plain': look },
  });

  const stored = JSON.parse(JSON.stringify(storedProject(project)));
  expect(stored.versions).toEqual({
    'two/cam': {
      ...look,
      facecams: [{ id: 'cam', ...free }],
      framing: [
        { id: 'a', ...zoomed },
        { id: 'c', ...zoomed },
      ],
    },
    'three/plain': { ...look, facecams: [], framing: [{ id: 'a', ...zoomed, zoom: 1 }] },
  });
  for (const item of [...stored.video, ...stored.facecams]) expect(item).not.toHaveProperty('inLooks');
  expect(parseProject(stored)).toEqual(project);
});
