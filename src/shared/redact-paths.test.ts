import { expect, test } from 'vitest';
import { redactPaths } from './redact-paths.ts';

test.each([
  ["ENOENT: open '/home/ana/b.mp4'", "ENOENT: open '****************"],
  ['C:\\Users\\ana was not found', '**************************'],
  ['at \\\\server\\share', 'at **************'],
  ['in ~/Videos/Ana', 'in ************'],
  ['https://twitch.tv/ana/clip and/or 24/7, /tmp', 'https://twitch.tv/ana/clip and/or 24/7, /tmp'],
])('%s', (text, redacted) => {
  expect(redactPaths(text)).toBe(redacted);
});
