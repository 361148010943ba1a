import { expect, test } from 'vitest';
import { overlayLink } from './post-link.ts';

test.each([
  ['www.youtube.com/shorts/abcdefghij1', 'youtube', 'abcdefghij1', 'https://www.youtube.com/shorts/abcdefghij1'],
  [' http://youtu.be/abcde_ghi-1?si=x ', 'youtube', 'abcde_ghi-1', 'https://youtu.be/abcde_ghi-1?si=x'],
  ['https://m.youtube.com/watch?app=1&v=abcdefghij1', 'youtube', 'abcdefghij1'],
  ['https://www.tiktok.com/@ana.b/video/7301234567890123456?x=1', 'tiktok', '7301234567890123456'],
  ['https://tiktok.com/@ana/photo/73x', 'tiktok', '73'],
  ['VM.TikTok.com/ZMabc/', 'tiktok', null],
  ['https://www.tiktok.com/t/ZTabc', 'tiktok', null],
  ['https://www.instagram.com/ana/reel/C1a-_x/', 'instagram', 'C1a-_x'],
  ['instagram.com/reels/C1abc', 'instagram', 'C1abc'],
])('%s leads to a post', (typed, site, id, url?: string) => {
  expect(overlayLink(typed)).toMatchObject(url ? { site, id, url } : { site, id });
});

test.each([
  '',
  'hello there',
  'https://youtube.com/shorts/abcdefghij',
  'https://youtube.com/shorts/abcdefghij12',
  'https://youtube.com/shorts/abcdefgh.j1',
  'https://youtube.com/watch',
  'https://music.youtube.com/watch?v=abcdefghij1',
  'https://www.tiktok.com/@ana',
  'https://vm.tiktok.com/',
  'https://www.instagram.com/ana/',
  'https://www.instagram.com/p/abcd/',
  'ftp://youtu.be/abcdefghij1',
  'https://youtu.be/abcde fghij1',
])('%s leads to none', (typed) => expect(overlayLink(typed)).toBeNull());
