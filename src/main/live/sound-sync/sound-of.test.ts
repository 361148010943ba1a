/*
 * Runs soundOf on segments of a shared film, some of them silenced, each test in a temporary
 * folder of its own. The first compares the result with the untouched film through soundShift.
 */
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { sharedFilm } from '../../../../tests/live-site/film.ts';
import { partOf, silent } from '../../../../tests/live-site/film-segments.ts';
import { soundOf } from './sound-of.ts';
import { soundShift } from './sound-shift.ts';

// The numbers are places in the list of segments, the end not included: 2 and 5 silence segments
// 2, 3 and 4.
test.each([
  ['in the middle', 2, 5],
  ['at the beginning', 0, 3],
])('streams are compared by the same moments, also when the sound of one drops out %s', async (_, from, to) => {
  const folder = await mkdtemp(join(tmpdir(), 'sound-of-'));
  const film = await sharedFilm();
  const segments = partOf(film, 0, 10);
  const holey = [
    ...segments.slice(0, from),
    ...(await silent(segments.slice(from, to), folder)),
    ...segments.slice(to),
  ];
  // Both are read from the same moment, so any shift found comes from the silenced part.
  const [whole, other] = await Promise.all([segments, holey].map((each) => soundOf(each, folder, 500, 19)));
  if (!whole || !other) throw new Error('both have sound');
  // Less than half a millisecond is allowed. Without silence filled in, what follows the gap would
  // come too early.
  expect(soundShift(whole, other)).toBeCloseTo(0, 0);
});

test('a stream of which nothing is heard has no sound to compare', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'sound-of-'));
  expect(await soundOf(await silent(partOf(await sharedFilm(), 0, 3), folder), folder, 500, 5)).toBeNull();
});
