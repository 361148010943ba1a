import { expect, test } from 'vitest';
import { addMedia } from './add-media.ts';
import { clipAt, laneOf, projectLength, textTrack } from './queries.ts';
import { sampleAudio, sampleClip, sampleFacecam, sampleMedia, sampleProject, sampleText } from './samples.ts';
import { sourceAt, sourceEnd, timelineAt } from './time.ts';

test('source and timeline times map through in-point, start and speed', () => {
  const clip = sampleClip({ start: 1, in: 4, duration: 3, speed: 2 });
  expect(sourceEnd(clip)).toBe(10);
  expect(timelineAt(clip, 6)).toBe(2);
  expect(sourceAt(clip, 2)).toBe(6);
});

test('the length counts every lane but the facecam blocks', () => {
  const cam = sampleFacecam({ duration: 99 });
  expect(projectLength(sampleProject({ facecams: [cam] }))).toBe(0);
  expect(projectLength(sampleProject({ facecams: [cam], sfx: [sampleAudio({ start: 2, duration: 3 })] }))).toBe(5);
});

test('where two clips meet, the later one is under the playhead', () => {
  const project = sampleProject({
    video: [sampleClip({ id: 'a', duration: 2 }), sampleClip({ id: 'b', start: 2, duration: 2 })],
  });
  expect([0, 1.9999995, 2, 4].map((time) => clipAt(project, time)?.id)).toEqual(['a', 'b', 'b', undefined]);
  expect(laneOf(project, 'b')).toBe('video');
  expect(laneOf(project, 'c')).toBeUndefined();
});

test('a text gets the lowest track that is free over its whole span', () => {
  const texts = [sampleText({ track: 0, start: 0, duration: 2 }), sampleText({ track: 1, start: 2, duration: 2 })];
  const project = sampleProject({ texts });
  expect(textTrack(project, 2, 2)).toBe(0);
  expect(textTrack(project, 1, 2)).toBe(2);
});

test('files are added once, by their path', () => {
  const project = sampleProject();
  const other = sampleMedia({ id: 'other', path: '/videos/other.mp4' });
  expect(addMedia(project, [sampleMedia({ id: 'again' }), other]).media.map(({ id }) => id)).toEqual([
    'media',
    'other',
  ]);
});
