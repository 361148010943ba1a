import { expect, test } from 'vitest';
import { isPlatformPage } from './platform-page.ts';

test.each([
  ['https://www.twitch.tv/someone', true],
  ['https://m.twitch.tv/someone', true],
  ['https://clips.twitch.tv/Some-Clip', true],
  ['http://www.twitch.tv/someone', false],
  ['https://dev.twitch.tv/docs', false],
  ['https://twitch.tv.example.com/someone', false],
  ['twitch.tv/someone', false],
])('%s is a page of the site: %s', (address, expected) => {
  expect(isPlatformPage('twitch', address)).toBe(expected);
});
