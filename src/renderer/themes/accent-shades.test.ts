/*
 * Checks the colours of a look from accent to finished custom properties: first two known accents,
 * then the contrast that words and the playhead keep for a wide set of accents.
 */
import { expect, test } from 'vitest';
import { contrast, themeVariables } from './accent-shades.ts';
import { ACCENTS, BUILT_IN, resolveTheme } from './theme-look.ts';

test('cyan has shades of its own, and every other accent gets them worked out', () => {
  expect(themeVariables(BUILT_IN.studio)).toMatchObject({
    '--brand-rgb': '56, 189, 248',
    '--brand-soft': 'rgba(56, 189, 248, 0.14)',
    '--brand-2': '#0ea5e9',
    '--playhead': '#19baff',
  });
  expect(themeVariables(BUILT_IN.mono)).toMatchObject({ '--brand-rgb': '250, 250, 250', '--brand-knob': '#101010' });
});

// The two greys sit either side of the 4.5 limit for white words: white on #767676 gives about
// 4.54, on #7f7f7f about 4.0, so each takes another branch of the ink's choice.
test.each([...Object.values(ACCENTS), '#000000', '#1a237e', '#7f7f7f', '#8b5cf6', '#767676'])(
  'words stay readable with the accent %s',
  (accent) => {
    const shades = themeVariables(resolveTheme('flat', accent));
    expect(contrast(shades['--brand-ink'], accent)).toBeGreaterThanOrEqual(4.5);
    expect(contrast(shades['--brand-light'], '#1c1c1f')).toBeGreaterThanOrEqual(4.5);
    expect(contrast(shades['--playhead'], '#1c1c1f')).toBeGreaterThanOrEqual(3);
  },
);
