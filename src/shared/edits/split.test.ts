import { expect, test } from 'vitest';
import {
  sampleAudio,
  sampleClip,
  sampleFacecam,
  sampleOverlay,
  sampleProject,
  sampleText,
} from '../project/samples.ts';
import { splitAllAt, splitAt } from './split.ts';

const ids = () => {
  let count = 0;
  return () => `new${++count}`;
};

const project = sampleProject({
  video: [
    sampleClip({ id: 'a', in: 3, duration: 4, speed: 2, transition: { look: 'black', duration: 0.3 } }),
    sampleClip({ id: 'b', start: 4, duration: 4 }),
  ],
  texts: [
    sampleText({ id: 'title', duration: 4, followClipId: 'a' }),
    sampleText({ id: 'free', start: 0.5, duration: 4, track: 1 }),
  ],
  overlays: [sampleOverlay({ id: 'layer', duration: 4, in: 7 })],
  music: [sampleAudio({ id: 'song', duration: 8, in: 1, fadeIn: 0.5, fadeOut: 0.7 })],
  captions: [{ id: 'words', start: 0, duration: 4, text: ' one two  three four' }],
  facecams: [sampleFacecam({ duration: 8 })],
});

test('without an id, the footage is cut with its titles and facecams', () => {
  const split = splitAt(project, 1, ids());
  expect(split.video).toMatchObject([
    { id: 'a', start: 0, duration: 1, in: 3 },
    { id: 'new1', start: 1, duration: 3, in: 5, transition: { look: 'black' } },
    { id: 'b' },
  ]);
  expect(split.video[0]).not.toHaveProperty('transition');
  expect(split.texts).toMatchObject([
    { id: 'title', duration: 1, followClipId: 'a' },
    { start: 1, duration: 3, followClipId: 'new1' },
    { id: 'free', duration: 4 },
  ]);
  expect(split.facecams.map(({ start, duration }) => [start, duration])).toEqual([
    [0, 1],
    [1, 7],
  ]);
  expect(split.overlays).toBe(project.overlays);
});

test.each([0.1, 3.9, 4])('a cut at %d s would leave a part that is too short', (time) => {
  expect(splitAt(project, time, ids(), 'a').video).toBe(project.video);
});

test('a named item is cut by itself', () => {
  const cut = (id: string, time = 1) => splitAt(project, time, ids(), id);
  expect(cut('layer').overlays).toMatchObject([{ in: 7 }, { in: 8, start: 1, duration: 3 }]);
  expect(cut('song').music).toMatchObject([
    { fadeIn: 0.5, fadeOut: 0, in: 1 },
    { fadeIn: 0, fadeOut: 0.7, in: 2 },
  ]);
  expect(cut('title').texts.map(({ followClipId }) => followClipId)).toEqual([null, null, null]);
  expect(cut('words').captions.map(({ text }) => text)).toEqual(['one', 'two three four']);
  expect(cut('words', 3.5).captions.map(({ text }) => text)).toEqual(['one two three', 'four']);
});

test('everything under the time is cut once', () => {
  const split = splitAllAt(project, 1, ids());
  const count = ({ length }: unknown[]) => length;
  expect([split.video, split.texts, split.overlays, split.music, split.captions, split.facecams].map(count)).toEqual([
    3, 4, 2, 2, 2, 2,
  ]);
});
