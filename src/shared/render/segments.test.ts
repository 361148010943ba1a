import { expect, test } from 'vitest';
import { sampleClip, sampleFacecam, sampleProject, sampleText } from '../project/samples.ts';
import { edgeWindows, joinWindows, previewJoins } from '../project/transition-windows.ts';
import { segmentFrameCounts } from './output.ts';
import { timelineSegments } from './segments.ts';

const crossfade = (duration: number) => ({ look: 'crossfade' as const, duration });

test('clips that nearly touch join; anything else between them and after them is a gap', () => {
  const project = sampleProject({
    video: [
      sampleClip({ id: 'c', start: 2.0025, duration: 1 }),
      sampleClip({ id: 'a', duration: 1, transition: crossfade(0.4) }),
      sampleClip({ id: 'b', start: 1.0005, duration: 1, transition: crossfade(0.4) }),
      sampleClip({ id: 'lost', mediaId: 'gone', start: 3.0025, duration: 1 }),
    ],
    texts: [sampleText({ start: 4, duration: 2 })],
  });
  expect(joinWindows(project).map(({ a, b }) => [a.id, b.id])).toEqual([['a', 'b']]);
  const segments = timelineSegments(project).map(({ kind, duration }) => [kind, Math.round(duration * 1e4) / 1e4]);
  expect(segments).toEqual([
    ['clip', 1],
    ['clip', 1],
    ['gap', 0.002],
    ['clip', 1],
    ['gap', 2.9975],
  ]);
});

test('transitions share what a clip has, the earlier one first', () => {
  const video = [
    sampleClip({ id: 'a', duration: 3, transition: crossfade(2) }),
    sampleClip({ id: 'b', start: 3, duration: 1.5, transition: crossfade(2) }),
    sampleClip({ id: 'c', start: 4.5, duration: 3, transition: crossfade(0.01) }),
    sampleClip({ id: 'd', start: 7.5, duration: 3 }),
  ];
  const windows = joinWindows(sampleProject({ video }));
  expect(windows.map(({ from, cut, to }) => [from, cut, to])).toEqual([
    [2, 3, 4],
    [4, 4.5, 5],
  ]);
  const other = sampleClip({ id: 'd', mediaId: 'other', start: 7.5, duration: 3 });
  const preview = previewJoins(sampleProject({ video: [...video.slice(0, 3), other] }));
  expect(preview.map(({ cut, transition }) => [cut, transition.duration])).toEqual([
    [3, 2],
    [4.5, 1],
    [7.5, 0],
  ]);
  const short = sampleProject({ video: [sampleClip({ duration: 1 })], opening: crossfade(2), ending: crossfade(0.2) });
  expect(edgeWindows(short).map(({ from, to }) => [from, to])).toEqual([
    [0, 0.5],
    [0.8, 1],
  ]);
  expect(edgeWindows({ ...short, video: [sampleClip({ duration: 0.03 })] })).toEqual([]);
});

test('a facecam layout never changes inside a transition', () => {
  const project = sampleProject({
    video: [
      sampleClip({ id: 'a', duration: 3, transition: crossfade(0.4) }),
      sampleClip({ id: 'b', start: 3, duration: 3 }),
    ],
    facecams: [
      sampleFacecam({ start: 2.95, duration: 0.15 }),
      sampleFacecam({ start: 0, duration: 9, suggested: true }),
    ],
  });
  const pieces = timelineSegments(project, joinWindows(project)).map((piece) =>
    piece.kind === 'clip' ? [piece.clip.start, piece.duration, piece.facecam?.id] : [],
  );
  expect(pieces).toEqual([
    [0, 2.8, undefined],
    [2.8, expect.closeTo(0.2), 'facecam'],
    [3, expect.closeTo(0.2), 'facecam'],
    [3.2, expect.closeTo(2.8), undefined],
  ]);
});

test('rounding to frames adds up', () => {
  expect(segmentFrameCounts([0.01, 0.01, 0.01], 30)).toEqual([1, 0, 0]);
  expect(segmentFrameCounts([0.35, 0.35, 0.3], 30)).toEqual([11, 10, 9]);
});
