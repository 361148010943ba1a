import { expect, test } from 'vitest';
import { pasteLink, pasteRefusedProps, usageLink } from './usage-link.ts';

test.each([
  ['https://www.twitch.tv/videos/12345?t=1h2m', 'https://www.twitch.tv/videos/12345?t=1h2m'],
  ['https://ana:secret@example.com/watch/7?key=secret#top', 'https://example.com/watch/7'],
  [`https://example.com/${'a'.repeat(600)}`, `https://example.com/${'a'.repeat(480)}`],
  ['no link', null],
])('%s is told as %s', (text, link) => {
  expect(usageLink(text)).toBe(link);
});

test.each([
  ['https://192.168.0.7/cam', null],
  ['http://[fe80::1]/cam', null],
  ['http://nas.local/film', null],
  ['https://www.twitch.tv/settings/profile', 'https://www.twitch.tv/settings/profile'],
  ['https://example.com/film', 'https://example.com/film'],
])('of the pasted %s events tell %s', (text, link) => {
  expect(pasteLink(text)).toBe(link);
});

test.each([
  ['https://www.twitch.tv/luna', null],
  ['  ', null],
  [' my clips ', { reason: 'not-a-link', length: 8 }],
  ['example.com/film', { reason: 'not-a-site', length: 16 }],
  ['see twitch.tv/directory!', { reason: 'not-a-video', site: 'twitch', link: 'twitch.tv/directory', length: 24 }],
  [
    'twitch.tv/luna http://10.0.0.1/x kick.com/ana',
    { reason: 'several-links', links: 3, link: 'https://twitch.tv/luna', link2: null, length: 45 },
  ],
])('pasting "%s" tells %o', (text, props) => {
  expect(pasteRefusedProps(text)).toEqual(props);
});
