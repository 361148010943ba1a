/*
 * Compares the video rectangles computed for each phone, aspect and app with a table of expected
 * numbers in points. A second test covers the helpers that carry measured positions over to a
 * phone. Changing a phone's size or a placement rule moves these numbers.
 */
import { expect, test } from 'vitest';
import { fromBottom, fromRight, fromTop, PHONES } from './phones.ts';
import { videoRect } from './video-rect.ts';

const ASPECTS = { '9:16': 9 / 16, '4:5': 4 / 5, '1:1': 1, '16:9': 16 / 9 };

// Each rectangle is x, y, w, h. For TikTok on the iPhone at 9:16, the height is 874 - 34 - 49 =
// 791, the width 791 * 9 / 16 = 444.938, and x is (402 - 444.938) / 2 = -21.469.
test.each([
  ['iphone', '9:16', [-21.469, 0, 444.938, 791], [-21.714, 0, 445.333, 792], [-44.812, 0, 491.625, 874]],
  ['iphone', '4:5', [0, 144.25, 402, 502.5], [0, 144.762, 401.905, 502.095], [0, 144.08, 402, 502.5]],
  ['iphone', '1:1', [0, 194.5, 402, 402], [0, 195.048, 401.905, 401.905], [0, 194.33, 402, 402]],
  ['iphone', '16:9', [0, 282.438, 402, 226.125], [0, 283.048, 401.905, 225.905], [0, 282.267, 402, 226.125]],
  [
    'android',
    '9:16',
    [0, 51.81, 411.429, 731.429],
    [-16.381, 51.81, 444.571, 790.476],
    [-16.607, 51.81, 444.643, 790.476],
  ],
  ['android', '4:5', [0, 163.429, 411.429, 514.286], [0, 189.714, 411.429, 514.286], [0, 189.905, 411.429, 514.286]],
  ['android', '1:1', [0, 214.857, 411.429, 411.429], [0, 241.143, 411.429, 411.429], [0, 241.333, 411.429, 411.429]],
  ['android', '16:9', [0, 304.857, 411.429, 231.429], [0, 331.429, 411.429, 231.238], [0, 331.333, 411.429, 231.429]],
] as const)('an %s shows a video of %s where its apps do', (phone, aspect, tiktok, shorts, reels) => {
  const placed = (app: 'tiktok' | 'shorts' | 'reels') => {
    const { x, y, w, h } = videoRect(app, PHONES[phone], ASPECTS[aspect]);
    return [x, y, w, h];
  };
  for (const [app, expected] of Object.entries({ tiktok, shorts, reels })) {
    placed(app as 'tiktok').forEach((value, side) => {
      // A missing expected number becomes NaN, which fails the comparison instead of passing
      // unnoticed.
      expect(Math.abs(value - (expected[side] ?? Number.NaN)), `${app}, ${side}`).toBeLessThan(0.002);
    });
  }
});

test('the phone that was measured keeps every position', () => {
  const { android } = PHONES;
  // Its size and insets are the measured ones, so the offsets cancel out up to rounding.
  for (const keeps of [fromRight, fromBottom, fromTop]) expect(keeps(android, 123.4)).toBeCloseTo(123.4);
});
