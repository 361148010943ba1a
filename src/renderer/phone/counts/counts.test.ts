/*
 * Pins the exact text of counts for TikTok, Reels and Shorts, mostly at the numbers where the
 * writing changes: a new unit, a tie in rounding, a digit cut off.
 */
import { expect, test } from 'vitest';
import type { Language } from '../../../shared/words/language.ts';
import { instagramCount, youtubeComments, youtubeLikes } from './system-counts.ts';
import { tiktokCount } from './tiktok-count.ts';

/**
 * The expected texts in each row of the table below follow this order, so a new language here
 * needs one more text in every row.
 */
const LANGUAGES: Language[] = ['en', 'es', 'pt-BR', 'tr', 'de', 'fr'];

// A tilde stands for the space that doesn't break, a low line for the narrow one.
test.each<[number, ...string[]]>([
  [0, '0', '0', '0', '0', '0', '0'],
  [312, '312', '312', '312', '312', '312', '312'],
  [1045, '1,045', '1045', '1.045', '1.045', '1045', '1_045'],
  [9999, '9,999', '9999', '9.999', '9.999', '9999', '9_999'],
  [10_000, '10K', '10~mil', '10~mil', '10~B', '10.000', '10~K'],
  [12_250, '12.2K', '12,2~mil', '12,2~mil', '12,2~B', '12.250', '12,2~K'],
  [12_350, '12.4K', '12,4~mil', '12,4~mil', '12,4~B', '12.350', '12,4~K'],
  [24_600, '24.6K', '24,6~mil', '24,6~mil', '24,6~B', '24.600', '24,6~K'],
  [99_999, '100K', '100~mil', '100~mil', '100~B', '99.999', '100~K'],
  [999_949, '999.9K', '1~mill.', '999,9~mil', '999,9~B', '999.949', '999,9~K'],
  [999_950, '1M', '1~mill.', '1~mi', '1~Mn', '999.950', '1~M'],
  [1_234_567, '1.2M', '1,2~mill.', '1,2~mi', '1,2~Mn', '1,2~Mio.', '1,2~M'],
  [1_234_567_890, '1.2B', '1234,6~mill.', '1,2~bi', '1,2~Mr', '1,2~Mrd.', '1,2~Md'],
  [12_345_678_901, '12.3B', '12,3~mil mill.', '12,3~bi', '12,3~Mr', '12,3~Mrd.', '12,3~Md'],
  [999_999_999_999, '1T', '1~billón', '1~tri', '1~Trilyon', '1~Bio.', '1~Bn'],
  [1e13, '10T', '10~billón', '10~tri', '10~Trilyon', '10~Bio.', '10~Bn'],
])('TikTok writes %s in each language', (count, ...expected) => {
  // 12_250 is a tie that goes to the even 12.2, and 12_350 one that goes to 12.4. 999_950 would
  // round to 1000 thousands and so becomes 1M; Spanish gets there at 999_949, since its unit is
  // counted in ten thousands up to that point.
  const written = LANGUAGES.map((language) => tiktokCount(count, language));
  expect(written).toEqual(expected.map((text) => text.replaceAll('~', '\u00A0').replaceAll('_', '\u202F')));
});

// Tenths are cut, and from a hundred units on they are dropped: 99_999 keeps its .9, 999_999
// doesn't. Billions are the largest unit, so 1e13 stays at 10000B.
test.each([
  [2210, '2,210'],
  [10_000, '10K'],
  [24_600, '24.6K'],
  [99_999, '99.9K'],
  [999_999, '999K'],
  [1_000_000, '1M'],
  [1_234_567, '1.2M'],
  [123_456_789, '123M'],
  [1e9, '1B'],
  [1e13, '10000B'],
])('Reels writes %s as %s', (count, expected) => expect(instagramCount(count, 'en')).toBe(expected));

test('Reels groups four digits also where the language would not', () => {
  expect(instagramCount(2210, 'de')).toBe('2.210');
  // Spanish goes by the Mexican locale, hence the comma.
  expect(instagramCount(2210, 'es')).toBe('2,210');
});

test('Shorts shortens likes from a thousand on, and comments from ten thousand', () => {
  // Compact notation keeps a fraction digit only below ten units, and here it is cut: 24_600 gives
  // 24K, 1_299_999 gives 1.2M.
  expect([999, 1000, 24_600, 1_299_999].map((likes) => youtubeLikes(likes, 'en'))).toEqual([
    '999',
    '1K',
    '24K',
    '1.2M',
  ]);
  expect([9999, 10_000].map((comments) => youtubeComments(comments, 'en'))).toEqual(['9,999', '10K']);
});
