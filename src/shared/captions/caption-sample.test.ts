import { expect, test } from 'vitest';
import type { Project } from '../project/document.ts';
import { sampleClip, sampleMedia, sampleProject } from '../project/samples.ts';
import { captionSample } from './caption-sample.ts';

const source = { platform: 'twitch', url: 'https://www.twitch.tv/videos/1', at: 100 } as const;
const project = (given: Partial<Project> = {}) =>
  sampleProject({
    media: [sampleMedia({ source })],
    video: [sampleClip({ start: 2, in: 10, duration: 178 })],
    captionsModel: 'small.en',
    captionWords: [
      { text: 'hello', start: 2.00049, end: 3 },
      { text: 'word', start: 3, end: 4 },
    ],
    captions: [
      { id: 'b', start: 3, duration: 1, text: 'w'.repeat(600) },
      { id: 'a', start: 2, duration: 1, text: 'hello' },
    ],
    ...given,
  });

test('a corrected caption goes with what was heard and where', () => {
  expect(captionSample(project())).toEqual({
    source: { ...source, at: 108 },
    duration: 180,
    model: 'small.en',
    heard: [
      { text: 'hello', start: 2, end: 3 },
      { text: 'word', start: 3, end: 4 },
    ],
    final: [
      { text: 'hello', start: 2, end: 3 },
      { text: 'w'.repeat(500), start: 3, end: 4 },
    ],
  });
});

test.each<[string, Partial<Project>]>([
  ['without a correction', { captions: [{ id: 'a', start: 2, duration: 2, text: 'hello\nword ' }] }],
  [
    'without a correction, in a language without blanks',
    {
      captionWords: ['คุณ', ' หก', 'ดี'].map((text, start) => ({ text, start, end: start + 1 })),
      captions: ['คุณ', 'หก\nดี'].map((text, start) => ({ id: text, start, duration: 1, text })),
    },
  ],
  ['without heard words', { captionWords: [] }],
  ['with a file of the user', { media: [sampleMedia()] }],
  ['longer than three minutes', { video: [sampleClip({ duration: 180.001 })] }],
])('a project %s gives no sample', (_, given) => {
  expect(captionSample(project(given))).toBeNull();
});
