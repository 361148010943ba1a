import { expect, test } from 'vitest';
import { hearMissingPieces } from './missing-pieces.ts';

const heard = (total: number, ...missing: number[]) => {
  const isBrokenOff = hearMissingPieces();
  const skipped = missing.map((piece) => `[download] fragment not found; Skipping fragment ${piece} ...\n`).join('');
  const said = `[hlsnative] Total fragments: ${total}\n[progress]   5.0%\n${skipped}[progress] 100.0%\n`;
  // It comes in pieces itself.
  return [...(said.match(/.{1,7}/gs) ?? [])].map(isBrokenOff).at(-1);
};

test.each([
  ['all are there', false, []],
  ['one is missing in the middle', false, [4]],
  ['the list names one too many', false, [20]],
  ['the end is missing', true, [19, 20]],
  ['much is missing', true, [3, 4, 5, 6]],
])('%s', (_, isBrokenOff, missing) => {
  expect(heard(20, ...missing)).toBe(isBrokenOff);
});
