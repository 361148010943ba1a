import { expect, test } from 'vitest';
import { sampleClip, sampleProject } from '../project/samples.ts';
import { packMainTrack } from './arrange.ts';
import { keepCaptionsApart } from './captions-apart.ts';

const word = (text: string, start: number) => ({ text, start, end: start + 1 });

test('where a gap closes, its caption makes way for the one that comes with the clip, and for that alone', () => {
  const project = sampleProject({
    video: [sampleClip({ start: 4, duration: 4 })],
    captions: [
      { id: 'gap', start: 0, duration: 4, text: 'one two three four' },
      { id: 'clip', start: 5, duration: 2, text: 'five six' },
    ],
    captionWords: ['one', 'two', 'three', 'four', '', 'five', 'six'].map(word),
  });
  const { captions, captionWords } = keepCaptionsApart(project, packMainTrack(project), () => 'new');
  expect(captions.map(({ text, start, duration }) => [text, start, duration])).toEqual([
    ['one', 0, 1],
    ['five six', 1, 2],
    ['four', 3, 1],
  ]);
  expect(captionWords.map(({ text }) => text).join(' ')).toBe('one  five six four');
});
