import { expect, test } from 'vitest';
import type { Project } from '../project/document.ts';
import { sampleProject } from '../project/samples.ts';
import { cutCaptionTrack, type RetimeSection, retimeCaptionTrack } from './retime-captions.ts';

const OFFSET = 0.5;
/** A word each second from 10 on, and captions that show them half a second later. */
const words = ['one', 'two', 'three', 'four', 'five'].map((text, index) => ({
  text,
  start: 10 + index,
  end: 11 + index,
}));
const project = sampleProject({
  settings: { ...sampleProject().settings, captionOffset: OFFSET },
  captions: [
    { id: 'a', start: 10.5, duration: 4, text: 'one TWO\nthree four' },
    { id: 'b', start: 14.5, duration: 1, text: 'five' },
  ],
  captionWords: words,
});
const captions = (track: Pick<Project, 'captions'>) =>
  track.captions.map(({ id, start, duration, text }) => [id, start, duration, text]);

test('a caption moves whole with the sound under it', () => {
  const track = retimeCaptionTrack(project, [
    { from: 0, to: 10, at: 5 },
    { from: 10, to: 15, at: 0 },
  ]);
  expect(captions(track)).toEqual([
    ['a', 0.5, 4, 'one TWO\nthree four'],
    ['b', 4.5, 1, 'five'],
  ]);
  expect(track.captionWords.map(({ start }) => start)).toEqual([0, 1, 2, 3, 4]);
});

const removed = [{ start: 11, duration: 2 }];

test('a stretch cut out of a caption leaves two, each with its own words', () => {
  const track = cutCaptionTrack(project, removed);
  expect(captions(track)).toEqual([
    ['a', 10.5, 1, 'one'],
    ['a:cut:1', 13.5, 1, 'four'],
    ['b', 14.5, 1, 'five'],
  ]);
  expect(track.captionWords.map(({ text }) => text)).toEqual(['one', 'four', 'five']);
});

test('with ripple its two sides meet again in one caption', () => {
  expect(captions(cutCaptionTrack(project, removed, true))).toEqual([
    ['a', 10.5, 2, 'one four'],
    ['b', 12.5, 1, 'five'],
  ]);
});

test('a word that a shortened caption shows the beginning of stays with it', () => {
  const short = { id: 'short', start: 10.5, duration: 1.3, text: 'one two' };
  const opened = [
    { from: 0, to: 11, at: 0 },
    { from: 11, to: Infinity, at: 12 },
  ];
  const track = retimeCaptionTrack({ ...project, captions: [short] }, opened);
  expect(track.captions.map(({ text }) => text)).toEqual(['one', 'two']);
});

test('time that ranges share is removed once, and captions within them go', () => {
  const ranges = [
    { start: 12, duration: 3 },
    { start: 9, duration: 4 },
  ];
  const later = { id: 'later', start: 20, duration: 1, text: '' };
  const track = cutCaptionTrack({ ...project, captions: [...project.captions, later] }, ranges, true);
  expect(captions(track)).toEqual([['later', 14, 1, '']]);
  expect(track.captionWords).toEqual([]);
});

test('halves that change places put the caption together anew', () => {
  const swap: RetimeSection[] = [
    { from: 10, to: 12, at: 12 },
    { from: 12, to: 14, at: 10 },
  ];
  expect(captions(retimeCaptionTrack(project, swap))).toEqual([['a', 10.5, 4, 'one TWO\nthree four']]);
});

test('a word without length goes with the time that it stands at', () => {
  const track = cutCaptionTrack({ ...project, captionWords: [{ text: 'x', start: 11, end: 11 }, ...words] }, removed);
  expect(track.captionWords.map(({ text }) => text)).toEqual(['one', 'four', 'five']);
});

test('what is left of a text without blanks has none', () => {
  const heard = ['今日', 'は', '良い', '天気'].map((text, index) => ({ text, start: index, end: index + 1 }));
  const caption = { id: 'a', start: 0, duration: 4, text: '今日は\n良い天気' };
  const { captions: left } = cutCaptionTrack(
    sampleProject({ captions: [caption], captionWords: heard }),
    [{ start: 1, duration: 1 }],
    true,
  );
  expect(left.map(({ text }) => text)).toEqual(['今日良い天気']);
});
