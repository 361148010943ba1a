import { expect, test } from 'vitest';
import type { Item, Project } from '../project/document.ts';
import { findItem } from '../project/queries.ts';
import {
  sampleAudio,
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleProject,
  sampleShape,
  sampleText,
} from '../project/samples.ts';
import { clipEnd } from '../project/time.ts';
import { type Edge, trimClip } from './trim.ts';
import { trimToPlayhead } from './trim-to-playhead.ts';

const span = (item: Item | undefined) => item && [item.start, clipEnd(item)];
const spanOf = (project: Project, id: string) => span(findItem(project, id)?.item);

const project = sampleProject({
  media: [sampleMedia({ duration: 20 }), sampleMedia({ id: 'still', kind: 'image', duration: 0 })],
  video: [
    sampleClip({ id: 'a', duration: 5 }),
    sampleClip({ id: 'b', start: 5, duration: 5, in: 3 }),
    sampleClip({ id: 'c', start: 20, in: 5, duration: 2, speed: 2 }),
    sampleClip({ id: 'picture', mediaId: 'still', start: 30, duration: 5 }),
  ],
  texts: [sampleText({ start: 0, duration: 3, followClipId: null })],
  shapes: [sampleShape({ start: 6 })],
  captions: [{ id: 'caption', start: 0, duration: 2, text: 'hi' }],
  music: [sampleAudio({ id: 'song', start: 4, in: 1 })],
  facecams: [sampleFacecam({ start: 6, duration: 2 })],
});

test.each<[string, Edge, number, [number, number]]>([
  ['a', 'end', 3, [0, 3]],
  ['a', 'end', 8, [0, 5]],
  ['a', 'end', -5, [0, 0.1]],
  ['b', 'start', 3, [5, 10]],
  ['b', 'end', 99, [5, 20]],
  ['c', 'start', 0, [17.5, 22]],
  ['c', 'end', 99, [20, 27.5]],
  ['picture', 'start', 25, [30, 35]],
  ['picture', 'end', 99, [30, 99]],
  ['caption', 'end', 0, [0, 0.001]],
  ['text', 'end', 9, [0, 6]],
  ['song', 'start', 0, [3, 9]],
  ['facecam', 'start', 0, [5, 8]],
  ['facecam', 'end', 99, [6, 10]],
])('%s: its %s pulled to %d s leaves it at %j', (id, edge, wanted, expected) => {
  expect(spanOf(trimClip(project, id, edge, wanted), id)).toEqual(expected.map((time) => expect.closeTo(time, 9)));
});

test('a facecam that reached to the edge of its clip goes on over footage that nobody has seen', () => {
  const video = [sampleClip({ id: 'a', in: 5, duration: 5 }), sampleClip({ id: 'b', start: 8, in: 20, duration: 5 })];
  const cams = sampleProject({
    video,
    facecams: [sampleFacecam({ id: 'one', duration: 5 }), sampleFacecam({ id: 'other', start: 9, duration: 4 })],
  });
  const longer = trimClip(cams, 'a', 'end', 7);
  expect([spanOf(longer, 'one'), spanOf(longer, 'other')]).toEqual([
    [0, 7],
    [9, 13],
  ]);
  expect(trimClip(longer, 'b', 'start', 7).facecams).toEqual(longer.facecams);
});

test('with ripple the clip makes its own room', () => {
  const longer = trimClip(project, 'a', 'end', 8, true);
  expect(longer.video.map(span)).toEqual([
    [0, 8],
    [8, 13],
    [23, 25],
    [33, 38],
  ]);
  expect(spanOf(longer, 'facecam')).toEqual([9, 11]);

  const earlier = trimClip(project, 'b', 'start', 3, true);
  expect(earlier.video).toMatchObject([{ start: 0, duration: 5 }, { start: 5, duration: 7, in: 1 }, { start: 22 }, {}]);
});

test('an item that is shorter than the shortest does not grow', () => {
  const video = [sampleClip({ id: 'a', duration: 0.05, speed: 10 }), sampleClip({ id: 'b', start: 0.05 })];
  const short = sampleProject({ video });
  for (const edge of ['start', 'end'] as const) {
    expect(trimClip(short, 'a', edge, edge === 'start' ? 3 : -3).video[0]).toMatchObject({ start: 0, duration: 0.05 });
  }
});

test('dragging a start back to the first frame never leaves the file', () => {
  for (let step = 1; step < 200; step++) {
    const clip = sampleClip({ start: step * 0.37, in: step * 0.07, speed: 1 + (step % 7) / 10 });
    const [trimmed] = trimClip(sampleProject({ video: [clip] }), 'clip', 'start', -1).video;
    expect(trimmed?.in).toBeGreaterThanOrEqual(0);
    expect(trimmed?.start).toBeGreaterThanOrEqual(0);
  }
});

test('trimming to the playhead closes the room, and takes its captions out', () => {
  const talk = sampleProject({
    video: [sampleClip({ id: 'a', start: 5, duration: 5 }), sampleClip({ id: 'b', start: 10, duration: 2 })],
    texts: [sampleText({ start: 10, duration: 2, followClipId: 'b' })],
    captions: [5, 8, 10].map((start) => ({ id: `${start}`, start, duration: 1, text: `at ${start}` })),
  });
  const cut = trimToPlayhead(talk, 'a', 'start', 7);
  expect(cut.video).toMatchObject([
    { start: 5, duration: 3, in: 2 },
    { start: 8, duration: 2 },
  ]);
  expect(cut.captions.map(({ id, start }) => [id, start])).toEqual([
    ['8', 6],
    ['10', 8],
  ]);
  expect(cut.texts[0]).toMatchObject({ start: 8, followClipId: 'b' });

  const after = trimToPlayhead(talk, 'a', 'end', 7);
  expect(after.video.map(span)).toEqual([
    [5, 7],
    [7, 9],
  ]);
  expect(after.captions.map(({ id, start }) => [id, start])).toEqual([
    ['5', 5],
    ['10', 7],
  ]);
  expect(trimToPlayhead(talk, 'a', 'end', 5.05)).toBe(talk);
});

test('trimming a caption to the playhead leaves the others on their words', () => {
  const captions = [0, 5].map((start) => ({ id: `${start}`, start, duration: 4, text: `at ${start}` }));
  const spans = (side: Edge) => trimToPlayhead(sampleProject({ captions }), '0', side, 1).captions.map(span);
  expect(spans('start')).toEqual([
    [1, 4],
    [5, 9],
  ]);
  expect(spans('end')).toEqual([
    [0, 1],
    [5, 9],
  ]);
});

test('trimming a text to the playhead moves all later texts up, whatever their row, but none off its clip', () => {
  const texts = [0, 5, 6].map((start, row) => sampleText({ id: `${row}`, start, duration: 4, row, track: row }));
  const cut = trimToPlayhead(sampleProject({ texts }), '0', 'end', 1);
  expect(cut.texts.map(({ start }) => start)).toEqual([0, 2, 3]);

  const title = sampleText({ id: 'title', start: 10, duration: 2, followClipId: 'b' });
  const video = [sampleClip({ id: 'a' }), sampleClip({ id: 'b', start: 10, duration: 2 })];
  const beside = trimToPlayhead(sampleProject({ video, texts: [...texts, title] }), '0', 'end', 1);
  expect(beside.texts.at(-1)).toMatchObject({ start: 10, followClipId: 'b' });
});
