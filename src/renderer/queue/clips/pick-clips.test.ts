import { expect, test } from 'vitest';
import { allPicked, NO_PICKS, pickAll, pickClips } from './pick-clips.ts';

const order = ['a', 'b', 'c', 'd'];

/** A letter is a click on a clip's box; a capital one a click with Shift. */
const picksAfter = (clicks: string, shown = order) =>
  [...clicks].reduce((picks, key) => pickClips(picks, shown, key.toLowerCase(), key !== key.toLowerCase()), NO_PICKS);

test.each([
  ['a box turns over', 'bdb', 'd'],
  ['a range goes both ways', 'cA', 'abc'],
  ['the whole range takes the new state of its end', 'bDC', 'b'],
  ['a range needs a beginning', 'C', 'c'],
  ['one that is no longer shown is none', 'xC', 'cx'],
])('%s', (_, clicks, picked) => {
  expect([...picksAfter(clicks).ids].sort().join('')).toBe(picked);
});

test('all are picked while those that are shown are, and a range still begins at the last one', () => {
  const all = pickAll(picksAfter('b'), order);
  expect([allPicked(all, order), allPicked(all, ['a', 'c']), allPicked(all, []), all.anchor]).toEqual([
    true,
    true,
    false,
    'b',
  ]);
});
