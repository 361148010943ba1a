/*
 * Checks which faces the page holds after the user's fonts are registered, registered again and
 * replaced.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { UserFont } from '../../../shared/fonts/user-font.ts';
import { register } from './user-fonts.ts';

afterEach(() => vi.unstubAllGlobals());

test('a file of several weights is there for each of them, and goes with its family', () => {
  // A Set has the add and delete that register calls on document.fonts.
  const page = new Set<{ weight: string }>();
  vi.stubGlobal('document', { fonts: page });
  vi.stubGlobal(
    'FontFace',
    class {
      weight: string;
      constructor(_family: string, _source: string, { weight }: { weight: string }) {
        this.weight = weight;
      }
    },
  );
  const family = (file: string, weights: number[]): UserFont => ({
    family: 'Anton',
    source: 'google',
    faces: weights.map((weight) => ({ file, weight, unicodeRange: null })),
  });
  const weights = () => [...page].map(({ weight }) => weight);

  register({ version: 1, fonts: [family('a.woff2', [400, 700, 900])] });
  // The same faces again have the same keys, so nothing is added twice.
  register({ version: 1, fonts: [family('a.woff2', [400, 700, 900])] });
  // Only the heaviest weight is stretched up to 1000.
  expect(weights()).toEqual(['400', '700', '900 1000']);
  // Another file means other keys: the three old faces go, and 400 is now the heaviest.
  register({ version: 1, fonts: [family('b.woff2', [400])] });
  expect(weights()).toEqual(['400 1000']);
});
