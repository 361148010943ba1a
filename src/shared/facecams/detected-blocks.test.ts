import { expect, test } from 'vitest';
import type { Cam } from '../project/facecam.ts';
import { sampleClip, sampleFacecam, sampleProject } from '../project/samples.ts';
import type { FacecamAnswer, SeenCam } from './answer.ts';
import { addFacecamOver, facecamAt, updateFacecam } from './blocks.ts';
import { answerFacecams, applyFacecams } from './detected-blocks.ts';
import { RememberFacecamsSchema, rememberFor } from './remember.ts';

const seen = (left: number): SeenCam => ({ box: [left, 0, left + 0.2, 0.2], kind: 'boxed', score: 2 });
const cam = (left: number): Cam => ({ box: [left, 0, left + 0.2, 0.2], kind: 'boxed' });

const nothing: FacecamAnswer = {
  stretches: [],
  found: [],
  fullframe: false,
  guess: null,
  streamerId: null,
  remembered: null,
};
const stretches = (...times: [number, number][]): FacecamAnswer => ({
  ...nothing,
  found: [seen(0), seen(0.5)],
  stretches: times.map(([start, end]) => ({ start, end, cams: [seen(0), seen(0.5)] })),
});

let count = 0;
const newId = () => `new${count++}`;
const spans = (answer: FacecamAnswer, project = sampleProject({ video: [sampleClip({ in: 100, duration: 20 })] })) =>
  applyFacecams(project, 'media', answer, newId).facecams.map(({ start, duration }) => [start, start + duration]);

test.each<[string, FacecamAnswer, number[][]]>([
  ['a short gap is closed', stretches([105, 108], [109.5, 112]), [[5, 12]]],
  [
    'a longer one is kept',
    stretches([105, 108], [110.5, 112]),
    [
      [5, 8],
      [10.5, 12],
    ],
  ],
  ["a stretch reaches to the clip's edges when it nearly does", stretches([101.8, 118.5]), [[0, 20]]],
  ['a glimpse is dropped', stretches([90, 100.05]), []],
  ['a guess spans the clip', { ...nothing, guess: seen(0.5) }, [[0, 20]]],
  ['a video that is all cam has no guess', { ...nothing, guess: seen(0.5), fullframe: true }, []],
])('%s', (_, answer, expected) => {
  expect(spans(answer)).toEqual(expected);
});

test('every use of the file gets blocks, but none over one that is there', () => {
  const project = sampleProject({
    video: [sampleClip({ id: 'a', duration: 4 }), sampleClip({ id: 'b', start: 4, in: 2, duration: 4, speed: 2 })],
    facecams: [sampleFacecam({ id: 'own', start: 1, duration: 1 })],
  });
  const after = applyFacecams(project, 'media', { ...stretches([0, 60]), streamerId: 'streamer' }, newId);
  expect(after.facecams.map(({ start, duration }) => [start, duration])).toEqual([
    [1, 1],
    [4, 4],
  ]);
  expect(after.facecams[1]).toMatchObject({ cams: [cam(0)], found: [cam(0), cam(0.5)], suggested: true });
  expect(after).toMatchObject({ facecamsChecked: ['media'], streamerId: 'streamer' });
  expect(answerFacecams(after, 'media', stretches([0, 60]), newId)).toBe(after);
});

test('cams that were chosen for the streamer before apply at once', () => {
  const answer = { ...stretches([0, 3]), remembered: { cams: [cam(0.5)], stretches: [[0, 10] as [number, number]] } };
  const project = applyFacecams(sampleProject({ video: [sampleClip()] }), 'media', answer, newId);
  expect(project.facecams).toMatchObject([{ duration: 10, cams: [cam(0.5)], suggested: false }]);
});

test('a proposal has no effect until it is accepted or previewed', () => {
  const project = sampleProject({ facecams: [sampleFacecam({ id: 'a', suggested: true })] });
  expect(facecamAt(project, 1)).toBeUndefined();
  expect(facecamAt(project, 1, 'a')?.id).toBe('a');
  const accepted = updateFacecam(project, 'a', { suggested: false, band: 80 });
  expect(facecamAt(accepted, 1)?.band).toBe(60);
});

test('a cam can be put over a clip that has none, and is remembered by moments of the file', () => {
  const clips = [sampleClip({ start: 2, in: 10, duration: 4, speed: 2 })];
  const project = addFacecamOver(sampleProject({ video: clips, streamerId: 'streamer' }), 'clip', cam(0).box, 'block');
  expect(addFacecamOver(project, 'clip', cam(0).box, 'other')).toBe(project);
  const [block] = project.facecams;
  expect(block && rememberFor(project, block)).toEqual({
    streamerId: 'streamer',
    mediaPath: '/videos/stream.mp4',
    times: [12, 14, 16],
    cams: [cam(0)],
    found: [],
  });
  expect(block && rememberFor({ ...project, streamerId: null }, block)).toBeUndefined();

  const wall = Array.from({ length: 30 }, (_, place) => cam(place / 100));
  const chosen = block && rememberFor(project, { ...block, cams: wall, found: wall });
  expect(RememberFacecamsSchema.parse(chosen).cams[0]).toEqual(cam(0));
});
