import { expect, test } from 'vitest';
import { sampleClip, sampleMedia, sampleProject } from '../../../../shared/project/samples.ts';
import { previewJoins } from '../../../../shared/project/transition-windows.ts';
import { type JoinMemory, joinKey, NO_MEMORY, rememberedAt, stagingAt } from './staging.ts';

// Two pieces of one file, then one of another; 1 s of crossfade around 4 s, a plain cut at 8 s, a gap from 12 s on.
const transition = { look: 'crossfade', duration: 1 } as const;
const project = sampleProject({
  media: [sampleMedia({ id: 'one' }), sampleMedia({ id: 'two' })],
  video: [
    sampleClip({ id: 'a', mediaId: 'one', start: 0, duration: 4, transition }),
    sampleClip({ id: 'b', mediaId: 'one', start: 4, duration: 4 }),
    sampleClip({ id: 'c', mediaId: 'two', start: 8, duration: 4 }),
  ],
});
const joins = previewJoins(project);

const seen = (time: number, memory: Partial<JoinMemory> = {}) => {
  const staging = stagingAt(project, joins, time, { ...NO_MEMORY, ...memory });
  const { clip, copies, held, uncovered, pose } = staging;
  return [
    clip?.id ?? '-',
    ...copies.map(({ join, isShown, pose }) => {
      return `${join === held ? 'hold' : 'ready'} ${joinKey(join)}${isShown ? ` at ${pose.opacity.toFixed(1)}` : ''}`;
    }),
    uncovered && 'uncovered',
    pose && 'posed',
  ]
    .filter(Boolean)
    .join(', ');
};

test.each<[number, Partial<JoinMemory>, string]>([
  [1.9, {}, 'a'],
  [2.1, {}, 'a, ready a-b'],
  // Without its copy a transition is not posed.
  [3.6, {}, 'a, ready a-b'],
  [3.6, { ready: ['a-b'] }, 'a, ready a-b at 0.1, posed'],
  // The outgoing piece plays on past its cut.
  [4.4, { ready: ['a-b'] }, 'a, ready a-b at 0.9, posed'],
  [4.5, { ready: ['a-b'] }, 'b, hold a-b at 1.0'],
  [4.5, { ready: ['a-b'], handedBack: 'a-b' }, 'b'],
  [6.5, {}, 'b, ready b-c'],
  [7.5, { ready: ['b-c'] }, 'b, ready b-c at 0.0'],
  // At a plain cut the main picture keeps its file until the copy lies over it.
  [8, { ready: ['b-c'] }, 'b, hold b-c at 1.0, uncovered'],
  [8.03, { ready: ['b-c'], covered: 'b-c' }, 'c, hold b-c at 1.0'],
  [10, {}, 'c'],
  [12, {}, '-'],
])('at %d s with %o: %s', (time, memory, expected) => {
  expect(seen(time, memory)).toBe(expected);
});

test('a playhead that goes back before a join makes it happen again', () => {
  const memory = { ready: ['b-c'], covered: 'b-c', handedBack: 'b-c' };
  expect(rememberedAt(memory, joins, 9)).toBe(memory);
  expect(rememberedAt(memory, joins, 3)).toEqual({ ready: ['b-c'], covered: null, handedBack: null });
  // There is no copy under which the file could change unseen, so it changes at once.
  expect(rememberedAt(NO_MEMORY, joins, 8)).toEqual({ ...NO_MEMORY, covered: 'b-c' });
});

test('a transition is laid out as just before its cut', () => {
  expect(stagingAt(project, joins, 4.4, NO_MEMORY).layoutAt).toBeCloseTo(3.999, 9);
  expect(stagingAt(project, joins, 4.6, NO_MEMORY).layoutAt).toBe(4.6);
});
