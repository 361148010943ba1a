import { expect, test } from 'vitest';
import { isInside } from './written-file-handlers.ts';

test.each([
  ['/videos/Captures', true],
  ['/videos/Captures/a/b.mp4', true],
  ['/videos/Captures/../secret.mp4', false],
  ['/videos/Captures of others/a.mp4', false],
])('%s is inside /videos/Captures: %s', (path, inside) => {
  expect(isInside('/videos/Captures', path)).toBe(inside);
});
