/*
 * Covers the edges of the wording: a negative length, rounding up into a minute, and whole
 * minutes.
 */
import { expect, test } from 'vitest';
import { translator } from '../../../shared/words/translator.ts';
import { captureText } from './capture-text.ts';

test.each([
  [-4, '0s'],
  [45, '45s'],
  [59.6, '1m'],
  [61, '1m 1s'],
  [120, '2m'],
])('a clip of %f s lasts %s', (seconds, text) => expect(captureText(seconds, translator('en'))).toBe(text));
