import { expect, test } from 'vitest';
import type { Project } from '../project/document.ts';
import { projectLength } from '../project/queries.ts';
import { sampleClip, sampleFacecam, sampleMedia, sampleProject } from '../project/samples.ts';
import { DEFAULT_SETTINGS } from '../project/settings.ts';
import {
  applyTransitionToAll,
  removeTransition,
  selectedTransition,
  setTransition,
  setTransitionDirection,
  setTransitionDuration,
  transitionAt,
} from './transition-edits.ts';
import { longestTransition, type TransitionPlace } from './transition-room.ts';

const after = (id: string): TransitionPlace => ({ kind: 'join', after: id });

/** Clips that touch, each with ten seconds of its file before and after it, and none with footage of another. */
function track(...durations: number[]): Project {
  let start = 0;
  const video = durations.map((duration, index) => {
    const clip = sampleClip({ id: 'abcd'[index] ?? '', start, in: 10 + 20 * index, duration });
    start += duration;
    return clip;
  });
  return sampleProject({ media: [sampleMedia({ duration: 100 })], video });
}

/** Times as somebody reads them: without the last rounding error. */
const rounded = <Value>(value: Value): Value =>
  JSON.parse(JSON.stringify(value, (_, part) => (typeof part === 'number' ? Math.round(part * 1e6) / 1e6 : part)));

/** Two captions of one word each, which meet at a cut; words that are cut in half would not come back. */
const captions = (cut: number): Partial<Project> => ({
  captions: [
    { id: 'x', start: 0.5, duration: cut, text: 'one' },
    { id: 'y', start: cut + 0.5, duration: 1, text: 'two' },
  ],
  captionWords: [
    { text: 'one', start: 0, end: cut },
    { text: 'two', start: cut, end: cut + 1 },
  ],
});

test.each([[0.11], [0.15], [0.2], [0.25], [2]])(
  'a transition on a clip of %f s takes what can come back, and removing it restores the edit',
  (length) => {
    const before: Project = {
      ...track(length, 2, 1),
      settings: { ...DEFAULT_SETTINGS, captionOffset: 0.5 },
      facecams: [sampleFacecam({ id: 'f', duration: length }), sampleFacecam({ id: 'g', start: length, duration: 1 })],
      ...(length > 1 ? captions(length) : {}),
    };
    const dressed = setTransition(before, after('a'), 'crossfade');
    const transition = transitionAt(dressed, after('a'));
    if (length < 0.15) return expect(dressed).toBe(before);
    expect(transition?.duration).toBeCloseTo(Math.min(0.3, 2 * (length - 0.1), length));
    expect(projectLength(dressed)).toBeCloseTo(projectLength(before) - (transition?.duration ?? 0));
    expect(Math.min(...dressed.video.map(({ duration }) => duration))).toBeGreaterThan(0.0999);
    expect(rounded(removeTransition(dressed, after('a')))).toEqual(rounded(before));
  },
);

test('a look keeps the length that is there, and a direction only where it moves', () => {
  const slide = setTransition(track(2, 2), after('a'), 'slide');
  expect(transitionAt(slide, after('a'))).toEqual({ look: 'slide', duration: 0.3, direction: 'left' });
  const longer = setTransitionDuration(slide, after('a'), 0.8);
  const fade = setTransition(longer, after('a'), 'crossfade');
  expect(transitionAt(fade, after('a'))).toEqual({ look: 'crossfade', duration: 0.8 });
  expect(setTransitionDirection(fade, after('a'), 'up')).toBe(fade);
  const cover = setTransitionDirection(setTransition(fade, after('a'), 'cover'), after('a'), 'right');
  expect(transitionAt(cover, after('a'))).toEqual({ look: 'cover', duration: 0.8, direction: 'right' });
  expect(projectLength(cover)).toBeCloseTo(3.2);
});

test('lengths stay within what the place allows', () => {
  const ending: TransitionPlace = { kind: 'ending' };
  expect(setTransition(track(0.15), { kind: 'opening' }, 'black')).toEqual(track(0.15));
  expect(transitionAt(setTransition(track(0.5), ending, 'black'), ending)?.duration).toBe(0.25);
  const dressed = setTransition(track(3, 1.2, 3), after('b'), 'blur');
  expect(longestTransition(dressed, after('a'))).toBeCloseTo(0.9);
  expect(transitionAt(setTransitionDuration(dressed, after('b'), 5), after('b'))?.duration).toBeCloseTo(1.2);
  expect(transitionAt(setTransitionDuration(dressed, after('b'), 0.05), after('b'))?.duration).toBe(0.1);
  expect(selectedTransition('transition:ending')).toEqual(ending);
  expect(selectedTransition('transition:')).toBeUndefined();
});

test('one transition goes on every join, and on no end of the edit', () => {
  const source = setTransitionDuration(setTransition(track(3, 3, 3, 3), after('b'), 'zoom'), after('b'), 0.5);
  const all = applyTransitionToAll(source, after('b'));
  expect(all.video.map(({ transition }) => transition)).toEqual([
    ...Array(3).fill({ look: 'zoom', duration: 0.5 }),
    undefined,
  ]);
  expect(all).not.toHaveProperty('opening');
  expect(projectLength(all)).toBeCloseTo(10.5);
});
