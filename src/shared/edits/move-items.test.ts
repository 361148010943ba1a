import { expect, test } from 'vitest';
import type { Project } from '../project/document.ts';
import { findItem } from '../project/queries.ts';
import {
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleOverlay,
  sampleProject,
  sampleShape,
  sampleText,
} from '../project/samples.ts';
import { liftedLayer, liftToLayer, lowerToMain } from './lift-clip.ts';
import { moveClip, moveItems, moveToRow } from './move-items.ts';

const startOf = (project: Project, id: string) => findItem(project, id)?.item.start;
const caption = { id: 'caption', start: 21, duration: 1, text: 'hi' };
const project = sampleProject({
  media: [sampleMedia({ duration: 10 }), sampleMedia({ id: 'still', kind: 'image' })],
  video: [
    sampleClip({ id: 'a', duration: 5 }),
    sampleClip({ id: 'b', start: 10, duration: 5 }),
    sampleClip({ id: 'c', start: 20, duration: 2 }),
  ],
  overlays: [sampleOverlay({ id: 'picture', start: 30, row: 1 })],
  texts: [
    sampleText({ id: 'text', start: 12, duration: 2, row: 1 }),
    sampleText({ id: 'title', start: 20, duration: 2, followClipId: 'c' }),
  ],
  shapes: [sampleShape({ id: 'shape', start: 12, row: 2 })],
  captions: [caption],
  facecams: [sampleFacecam({ id: 'cam', start: 20, duration: 2 })],
});

test.each([
  { id: 'c', wanted: 11, start: 8 },
  { id: 'c', wanted: -4, start: 5 },
  { id: 'picture', wanted: 11, start: 14 },
  { id: 'picture', wanted: 9, start: 7 },
  { id: 'text', wanted: 29, start: 28 },
])('$id, moved to $wanted, lands at $start', ({ id, wanted, start }) => {
  expect(startOf(moveClip(project, id, wanted), id)).toBe(start);
});

test('a moved clip takes its title and facecams along, but not the captions', () => {
  const moved = moveClip(project, 'c', 16);
  expect(['c', 'title', 'cam'].map((id) => startOf(moved, id))).toEqual([16, 16, 16]);
  expect(moved.captions).toBe(project.captions);
  expect(moveClip(project, 'cam', 3)).toBe(project);
  expect(moveClip(project, 'picture', 30)).toBe(project);
  expect(moveClip(project, 'title', 40).texts[1]).toMatchObject({ start: 40, followClipId: null });
});

test.each([
  { row: 3.6, expected: { row: 2, start: 17 } },
  { row: -1, expected: { row: 0, start: 13 } },
])('a graphic moves to row $row as $expected', ({ row, expected }) => {
  expect(moveToRow(project, 'picture', 13, row).overlays[0]).toMatchObject(expected);
});

test('a group moves as a whole or not at all', () => {
  expect(moveItems(project, ['picture', 'text'], -13)).toBe(project);
  expect(moveItems(project, ['c'], -8)).toBe(project);
  expect(startOf(moveItems(project, ['c'], -8, true), 'c')).toBe(12);
  const moved = moveItems(project, ['title', 'c', 'b', 'cam'], -3);
  expect(['b', 'c', 'title', 'cam'].map((id) => startOf(moved, id))).toEqual([7, 17, 17, 17]);
  expect(moved.texts[1]?.followClipId).toBe('c');
});

test.each([
  { from: 1, length: 8 },
  { from: 5, length: 5 },
])('a 4 s clip at double speed from $from s becomes a layer of $length s', ({ from, length }) => {
  const fast = {
    ...project,
    video: [sampleClip({ id: 'fast', start: 30, in: from, duration: 4, speed: 2 }), ...project.video],
  };
  const lifted = liftToLayer(fast, 'fast', 40, 0);
  expect(lifted.overlays[1]).toMatchObject({ id: 'fast', in: from, duration: length, start: 40, row: 0, w: 100 });
  expect(lifted.video).toEqual(project.video);
});

test('lifting a clip takes its titles and captions away, and the last one stays', () => {
  expect(liftedLayer(project, 'c', 0)).toMatchObject({ captions: [], facecams: [], texts: [{ id: 'text' }] });
  const single = { ...project, video: [sampleClip()] };
  expect(liftedLayer(single, 'clip', 0)).toBe(single);
});

test('a layer lowered to the main track is heard again, and goes in at a cut while the magnet is on', () => {
  const layered = { ...project, overlays: [sampleOverlay({ id: 'layer', in: 3, volume: 0, duration: 3 })] };
  const loose = lowerToMain(layered, 'layer', 4, false);
  expect(loose.video.at(-1)).toMatchObject({ id: 'layer', start: 5, in: 3, volume: 1, zoom: 1 });
  const inserted = lowerToMain(layered, 'layer', 9, true);
  expect(inserted.video.map(({ id, start }) => [id, start])).toEqual([
    ['a', 0],
    ['b', 13],
    ['c', 23],
    ['layer', 5],
  ]);
  expect(inserted.overlays).toEqual([]);
});
