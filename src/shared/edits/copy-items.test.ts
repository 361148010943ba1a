import { expect, test } from 'vitest';
import type { LaneItem, Project } from '../project/document.ts';
import {
  sampleAudio,
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleOverlay,
  sampleProject,
  sampleText,
} from '../project/samples.ts';
import { dropFiles, dropMedia, droppedOn } from './drop-media.ts';
import { duplicateClip, duplicateSelection } from './duplicate.ts';
import { pasteItems } from './paste.ts';

const ids = (name = 'new') => {
  let count = 0;
  return () => `${name}${++count}`;
};
const starts = (items: { start: number }[]) => items.map(({ start }) => start);

test.each([
  { others: [1, 5], time: 2, start: 6 },
  { others: [1, 5, 7, 1], time: 2, start: 8 },
  { others: [], time: -3, start: 0 },
])('a copied overlay pasted at $time s lands at $start s', ({ others, time, start }) => {
  const [first = 50, length = 1, second = 60, more = 1] = others;
  const project = sampleProject({
    overlays: [
      sampleOverlay({ start: first, duration: length }),
      sampleOverlay({ id: 'b', start: second, duration: more }),
    ],
  });
  const entry: LaneItem = { lane: 'overlays', item: sampleOverlay({ start: 20, duration: 3, row: 2 }) };
  const pasted = pasteItems(project, [entry], time, ids());
  expect(pasted.project.overlays[2]).toEqual({ ...entry.item, id: 'new1', start });
  expect(pasted.ids).toEqual(['new1']);
});

test('beside a logo that shows all along, a copy of a picture stays over the video', () => {
  const picture = sampleOverlay({ id: 'picture', start: 2, duration: 3 });
  const video = [sampleClip({ duration: 10 })];
  const project = sampleProject({ video, overlays: [sampleOverlay({ id: 'logo', duration: 10 }), picture] });
  expect(starts(duplicateClip(project, 'picture', ids()).overlays)).toEqual([0, 2, 5]);
  const pasted = pasteItems(project, [{ lane: 'overlays', item: picture }], 6, ids());
  expect(starts(pasted.project.overlays)).toEqual([0, 2, 6]);
});

test('a pasted group keeps its distances, and what cannot stand is left out', () => {
  const project = sampleProject({ video: [sampleClip({ duration: 4 })] });
  const entries: LaneItem[] = [
    { lane: 'texts', item: sampleText({ start: 12, duration: 2, followClipId: 'gone' }) },
    { lane: 'video', item: sampleClip({ start: 10, duration: 2, transition: { look: 'black', duration: 0.3 } }) },
    { lane: 'sfx', item: sampleAudio({ mediaId: 'gone' }) },
    { lane: 'facecams', item: sampleFacecam({ start: 11, duration: 9 }) },
    { lane: 'facecams', item: sampleFacecam({ start: 30, duration: 1 }) },
  ];
  const { project: pasted, ids: landed } = pasteItems(project, entries, 1, ids());
  expect(landed).toEqual(['new1', 'new2', 'new3']);
  expect(pasted.video[1]).toEqual(sampleClip({ id: 'new2', start: 4, duration: 2 }));
  expect(pasted.texts[0]).toMatchObject({ start: 6, followClipId: null });
  expect(pasted.facecams).toMatchObject([{ start: 5, duration: 1 }]);
  expect(pasteItems(project, entries.slice(2, 3), 1, ids()).project).toBe(project);
});

const project = sampleProject({
  settings: { ...sampleProject().settings, captionOffset: -0.5 },
  video: [sampleClip({ id: 'a' }), sampleClip({ id: 'b', start: 10 })],
  texts: [
    sampleText({ id: 'title', start: 10, duration: 10, followClipId: 'b' }),
    sampleText({ id: 'own', start: 12, track: 1 }),
  ],
  overlays: [sampleOverlay({ id: 'on', start: 11 }), sampleOverlay({ id: 'across', start: 8 })],
  captions: [
    { id: 'heard', start: 9.7, duration: 1.3, text: 'yes' },
    { id: 'before', start: 9.2, duration: 1, text: 'no' },
  ],
  captionWords: [{ text: 'yes', start: 10.3, end: 11 }],
  music: [sampleAudio({ start: 12 })],
  facecams: [sampleFacecam({ start: 10 })],
});

test('a copied clip brings along what lies on it', () => {
  const copied = duplicateClip(project, 'b', ids());
  expect(starts(copied.video)).toEqual([0, 10, 20]);
  expect(copied.texts.slice(2)).toMatchObject([
    { start: 20, followClipId: 'new1' },
    { start: 22, followClipId: null },
  ]);
  expect(starts(copied.overlays)).toEqual([11, 8, 21]);
  expect(starts(copied.captions)).toEqual([9.2, 9.7, 19.7]);
  expect(starts(copied.captionWords)).toEqual([10.3, 20.3]);
  expect(starts(copied.facecams)).toEqual([10, 20]);
  expect(copied.music).toBe(project.music);
});

test('a selection is copied once', () => {
  const copied = duplicateSelection(project, ['title', 'b', 'own', 'across', 'gone'], ids());
  expect(copied.texts).toHaveLength(4);
  expect(starts(copied.overlays)).toEqual([11, 8, 21, 26]);
  expect(duplicateSelection(project, ['gone'], ids())).toBe(project);
  expect(duplicateClip(project, 'own', ids()).texts[2]).toMatchObject({ start: 12, track: 2 });
});

test('what a template put over the whole clip covers a copy of the clip as well', () => {
  const title = sampleText({ id: 'title', duration: 10, fromTemplate: 'template' });
  const worn = sampleProject({ video: [sampleClip()], texts: [title, sampleText({ id: 'own', duration: 10 })] });
  const copied: LaneItem[] = [
    { lane: 'video', item: sampleClip() },
    { lane: 'texts', item: title },
  ];
  const titles = ({ texts }: Project) => texts.flatMap((text) => (text.fromTemplate ? [text.duration] : []));
  expect(titles(duplicateClip(worn, 'clip', ids()))).toEqual([20]);
  expect(duplicateClip(worn, 'clip', ids()).texts).toHaveLength(3);
  const twice = duplicateClip(worn, 'clip', ids());
  expect(titles(duplicateSelection(twice, ['clip', 'new1', 'title'], ids('more')))).toEqual([40]);
  expect(titles(pasteItems(worn, copied, 10, ids()).project)).toEqual([20]);
  expect(titles(pasteItems(sampleProject(), copied, 0, ids()).project)).toEqual([10]);
});

test.each([
  ['video', 'overlays', 'video'],
  ['video', 'music', 'audio'],
  ['image', 'sfx', 'video'],
  ['image', 'overlays', 'overlays'],
  ['audio', 'video', 'audio'],
] as const)('a %s on %s lands on %s', (kind, lane, place) => {
  expect(droppedOn(kind, lane)).toBe(place);
});

const file = (id: string, kind: 'video' | 'image') =>
  sampleMedia({ id, kind, path: `/${id}`, duration: kind === 'video' ? 3 : 0 });

test('dropped files are laid one after another', () => {
  const files = [file('1', 'image'), file('2', 'image'), file('3', 'image')];
  const dropped = dropFiles(sampleProject(), files, 4, 'overlays', ['a', 'b', 'c'], true);
  expect(starts(dropped.overlays)).toEqual([4, 9, 14]);
});

test('with the magnet on, videos go in at a cut, and pictures dropped with them', () => {
  const onTrack: Project = sampleProject({ media: [file('v', 'video')], video: [sampleClip({ mediaId: 'v' })] });
  const dropped = dropFiles(onTrack, [file('v', 'video'), file('i', 'image')], 2, 'video', ['a', 'b'], true);
  expect(dropped.video.map(({ id, start }) => [id, start])).toEqual([
    ['clip', 8],
    ['a', 0],
    ['b', 3],
  ]);
  expect(dropMedia(onTrack, 'v', 2, 'video', ids(), false).video[1]).toMatchObject({ start: 10 });
});
