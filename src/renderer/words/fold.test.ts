/*
 * Checks that a search overlooks case, accents, apostrophes, dashes and spaces around what is
 * typed.
 */
import { expect, test } from 'vitest';
import { holds } from './fold.ts';

test.each([
  ['İngilizce', 'ing'],
  ['Kısa', 'KIS'],
  ['São Paulo', ' sao'],
  ["Luna's co-op", 'luna s co op'],
  ['anything', ''],
])('%s is found by "%s"', (text, typed) => expect(holds(text, typed)).toBe(true));
