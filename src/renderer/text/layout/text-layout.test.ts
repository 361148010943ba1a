import { expect, test } from 'vitest';
import { sampleText } from '../../../shared/project/samples.ts';
import { layoutText, UNIT } from './text-layout.ts';

/** Letters half as wide as they are high, with nothing around them. */
const layout = (given: Parameters<typeof sampleText>[0]) =>
  layoutText(
    sampleText({ w: 50, size: 30, minSize: 10, lineHeight: 1, shadow: false, ...given }),
    (text, fontPx) => (text.length * fontPx) / 2,
  );

test('letters shrink in steps until there are few enough lines, but not below their smallest size', () => {
  // 540 pixels hold 10 letters of 108 pixels.
  expect(layout({ text: 'ten lette', maxLines: 1 }).fontPx).toBe(30 * UNIT);
  const shrunk = layout({ text: 'eleven lett', maxLines: 1 });
  expect(shrunk.fontPx).toBeCloseTo(30 * UNIT * 0.95 ** 2);
  expect(shrunk.height).toBe(shrunk.fontPx);
  const smallest = layout({ text: 'as long as this is, it never fits in the one line that it may take', maxLines: 1 });
  expect(smallest).toMatchObject({ fontPx: 10 * UNIT, height: 3 * 10 * UNIT });
  expect(layout({ text: 'never larger than it is', maxLines: 1, minSize: 40 }).fontPx).toBe(30 * UNIT);
});

test('shadow and box take their room from the letters, and capitals are measured as such', () => {
  const box = { background: true, backgroundPaddingX: 5, backgroundPaddingY: 10 };
  const shadow = { shadow: true, shadowBlur: 8, shadowDistance: 2 };
  const { lines, ...sizes } = layout({ text: 'Straße', caps: true, align: 'right', ...box, ...shadow });
  expect(sizes).toMatchObject({ paddingX: 15 * UNIT, paddingY: 20 * UNIT, shadowPadding: 10 * UNIT });
  expect(lines).toMatchObject([{ text: 'STRASSE', right: 540 - 15 * UNIT, left: 540 - 15 * UNIT - 7 * 15 * UNIT }]);
});
