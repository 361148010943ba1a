/*
 * Checks one width in each step of room.
 */
import { expect, test } from 'vitest';
import { suggestionRoom } from './suggestion-room.ts';

// With these words the steps lie at 53.2 (16 + 3 × 6.4 + 18), 116.6 and 181.2 pixels.
test.each([
  [50, { use: false, ignore: false, label: false }],
  [60, { use: true, ignore: false, label: false }],
  [120, { use: true, ignore: true, label: false }],
  [200, { use: true, ignore: true, label: true }],
])('%i pixels', (width, room) => {
  expect(suggestionRoom(width, { label: 'Suggested', use: 'Use', ignore: 'Ignore' })).toEqual(room);
});
