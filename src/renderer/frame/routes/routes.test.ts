import { expect, test } from 'vitest';
import { hashFor, hashParam, screenFromHash, screenHref } from './routes.ts';

test.each([
  ['#/settings', 'settings'],
  ['#settings?tab=account', 'settings'],
  ['', 'home'],
  ['#', 'home'],
  ['#/', 'home'],
  ['#/nowhere', 'home'],
  ['#/library', 'home'],
  ['#/settings/account', 'home'],
])('the address %j shows %s', (hash, screen) => {
  expect(screenFromHash(hash)).toBe(screen);
});

test('an address carries its parameters there and back', () => {
  const href = screenHref('viewer', { vod: 'a&b=c?d', watch: '' });
  expect(hashParam(href, 'vod')).toBe('a&b=c?d');
  expect(hashParam(href, 'watch')).toBe('');
  expect(hashParam(hashFor('viewer'), 'vod')).toBeNull();
});
