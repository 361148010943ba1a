/*
 * Checks that the catalogue's list is sound and that a search ranks its families in the right
 * order.
 */
import { expect, test } from 'vitest';
import { validFamily } from '../../../shared/fonts/google-fonts.ts';
import { browseGoogleFonts, FONT_KINDS, GOOGLE_FONTS } from './catalogue.ts';

const found = (query: string) => browseGoogleFonts(query, null).map(({ family }) => family);

test('every family of the catalogue can be added, and has a kind of its own', () => {
  expect(
    GOOGLE_FONTS.filter(({ family, kind }) => validFamily(family) !== family || !FONT_KINDS.includes(kind)),
  ).toEqual([]);
  // An empty query gives back the whole list, so equal sizes also prove that no family stands in
  // it twice.
  expect(new Set(found('')).size).toBe(GOOGLE_FONTS.length);
  expect(found('').slice(0, 2)).toEqual(['Anton', 'Bebas Neue']);
});

test('families that start with the search come first, then those with such a word', () => {
  const sans = found(' SANS ');
  // These cover the three ranks in turn: Sansita starts with the needle, the next two have it
  // after a blank, Parkinsans merely contains it.
  const places = ['Sansita', 'DM Sans', 'Open Sans', 'Parkinsans'].map((family) => sans.indexOf(family));
  expect(places).toEqual(places.toSorted((one, other) => one - other));
  // A missing family has place -1, which would sort to the front, so checking the first covers all
  // four.
  expect(places[0]).toBeGreaterThanOrEqual(0);
  expect(found('opensans')).toEqual(['Open Sans']);
  expect(found('no such family')).toEqual([]);
  expect(browseGoogleFonts('sans', 'serif').every(({ kind }) => kind === 'serif')).toBe(true);
});
