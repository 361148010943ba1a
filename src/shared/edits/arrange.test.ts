import { expect, test } from 'vitest';
import { sampleClip, sampleFacecam, sampleProject, sampleText } from '../project/samples.ts';
import { insertAtCut, insertOnMain, packAfterEdit, packMainTrack } from './arrange.ts';
import { moveItems } from './move-items.ts';

const captions = (...starts: number[]) => starts.map((start) => ({ id: `${start}`, start, duration: 0.5, text: 'a' }));
const project = sampleProject({
  video: [sampleClip({ id: 'b', start: 6, duration: 3 }), sampleClip({ id: 'a', start: 2, duration: 2 })],
  captions: captions(3, 5, 7),
  texts: [sampleText({ followClipId: 'b' })],
  facecams: [sampleFacecam({ start: 6, duration: 3 })],
});
const starts = (items: { start: number }[]) => items.map(({ start }) => start);

test('packing closes the gaps and takes along what lies on the clips', () => {
  const packed = packMainTrack(project);
  expect(packed.video.map(({ id, start }) => [id, start])).toEqual([
    ['a', 0],
    ['b', 2],
  ]);
  // The one that was over the gap stays at 5 s.
  expect(packed.captions.map(({ id, start }) => [id, start])).toEqual([
    ['3', 1],
    ['7', 3],
    ['5', 5],
  ]);
  expect([packed.texts[0], packed.facecams[0]]).toMatchObject([{ start: 2, duration: 3 }, { start: 2 }]);
  expect(packMainTrack(packed)).toBe(packed);
});

test('captions are carried by where they are heard', () => {
  const later = { ...project, settings: { ...project.settings, captionOffset: 0.5 }, captions: captions(6.4, 6.6) };
  // Heard at 5.9 and 6.1 s: the first is cut where the clip begins, and the second moves whole.
  expect(packMainTrack(later).captions.find(({ id }) => id === '6.6')?.start).toBeCloseTo(2.6);
});

test('clips dragged over others take along what was theirs, whatever lies there now', () => {
  const packed = sampleProject({
    video: ['a', 'b', 'c'].map((id, index) => sampleClip({ id, start: index * 4, duration: 4 })),
    captions: captions(1, 5, 9),
    facecams: [sampleFacecam({ id: 'on a', duration: 4 }), sampleFacecam({ id: 'on c', start: 8, duration: 4 })],
  });
  const moved = packAfterEdit(packed, moveItems(packed, ['a', 'b', '1'], 7, true));
  expect(moved.video.map(({ id }) => id)).toEqual(['a', 'c', 'b']);
  expect(moved.captions.map(({ id, start }) => [id, start])).toEqual([
    ['1', 1],
    ['9', 5],
    ['5', 9],
  ]);
  expect(moved.facecams.map(({ id, start }) => [id, start])).toEqual([
    ['on a', 0],
    ['on c', 4],
  ]);
});

test.each([
  { id: 'a', index: 99, expected: [0, 3] },
  { id: 'b', index: -2, expected: [0, 3] },
  { id: 'b', index: 1, expected: [2, 0] },
])('$id put at place $index', ({ id, index, expected }) => {
  expect(starts(insertOnMain(project, [id], index).video)).toEqual(expected);
});

test.each([
  { time: 6, cuts: 'edges', cut: 5 },
  { time: 6, cuts: 'ends', cut: 5 },
  { time: 2.5, cuts: 'edges', cut: 0 },
  { time: 99, cuts: 'ends', cut: 8 },
] as const)('a clip dropped at $time s goes in at $cut s ($cuts)', ({ time, cuts, cut }) => {
  const video = [sampleClip({ id: 'a', duration: 5 }), sampleClip({ id: 'b', start: 5, duration: 3 })];
  const inserted = insertAtCut(sampleProject({ video }), sampleClip({ id: 'new', duration: 2 }), time, cuts);
  expect(starts(inserted.video)).toEqual([cut > 0 ? 0 : 2, cut > 5 ? 5 : 7, cut]);
});
