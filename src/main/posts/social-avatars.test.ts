import { mkdtempSync, readdirSync, rmSync, utimesSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { profilePictureUrl } from './profile-pages.ts';

const folder = mkdtempSync(join(tmpdir(), 'strovia-avatars-'));
vi.stubEnv('STROVIA_USER_DATA', folder);
const { socialAvatar } = await import('./social-avatars.ts');

const avatars = join(folder, 'avatars');
const sites = vi.fn<(address: string) => Response>();
vi.stubGlobal('fetch', async (address: string) => sites(address));
vi.spyOn(console, 'warn').mockImplementation(() => {});

const PICTURE = 'https://yt3.ggpht.com/a';
const page = (picture: string) => new Response(`<meta property="og:image" content="${picture}">`);
const picture = (bytes = 4, type = 'image/png') =>
  new Response(new Uint8Array(bytes), { headers: { 'content-type': type } });
const days = (count: number) => {
  const then = Date.now() / 1000 - count * 24 * 3600;
  for (const name of readdirSync(avatars)) utimesSync(join(avatars, name), then, then);
};

beforeEach(() => {
  sites.mockReset();
  rmSync(avatars, { recursive: true, force: true });
});
afterAll(() => rmSync(folder, { recursive: true }));

test.each([
  [
    'x',
    `<meta content='https://pbs.twimg.com/profile_images/1/a.jpg?a=1&amp;b=2' property='og:image' />`,
    'https://pbs.twimg.com/profile_images/1/a.jpg?a=1&b=2',
  ],
  ['x', '<meta property="og:image" content="https://pbs.twimg.com/media/a.jpg">', null],
  [
    'tiktok',
    '{"avatarLarger":"https:\\u002F\\u002Fp16.tiktokcdn.com\\/a.webp","x":1}',
    'https://p16.tiktokcdn.com/a.webp',
  ],
  ['youtube', '<meta property="og:image" content="https://yt3.ggpht.com.example.com/a">', null],
  ['youtube', '<meta property="og:image" content="http://yt3.ggpht.com/a">', null],
  ['snapchat', '<meta property="og:title" content="Ana">', null],
] as const)('%s: %s', (platform, text, address) => {
  expect(profilePictureUrl(platform, text)).toBe(address);
});

test('a picture is asked for once a week, and kept while the site cannot be read', async () => {
  sites.mockImplementation((address) => (address === PICTURE ? picture() : page(PICTURE)));
  const [address, same] = await Promise.all([socialAvatar('youtube', ' @@Ana'), socialAvatar('youtube', 'ana')]);
  expect(address).toMatch(/^strovia-media:\/\/avatar\/[0-9a-f]{40}\.png\?v=\d+$/);
  expect(same).toBe(address);
  expect(sites.mock.calls.flat()).toEqual(['https://www.youtube.com/@Ana', PICTURE]);

  days(8);
  sites.mockImplementation(() => new Response('slow down', { status: 429 }));
  const old = await socialAvatar('youtube', 'ana');
  expect(old?.split('?')[0]).toBe(address?.split('?')[0]);
  sites.mockImplementation((wanted) => (wanted === PICTURE ? picture(4, 'image/webp; q=1') : page(PICTURE)));
  expect(await socialAvatar('youtube', 'ana')).toContain('.webp?');
  expect(readdirSync(avatars)).toHaveLength(1);
});

test('an account without a picture is left alone for a day', async () => {
  sites.mockImplementation(() => page('https://elsewhere.example/a.png'));
  for (const _ of 'ab') expect(await socialAvatar('youtube', 'ana')).toBeNull();
  expect(sites).toHaveBeenCalledOnce();
  days(1.1);
  expect(await socialAvatar('youtube', 'ana')).toBeNull();
  expect(sites).toHaveBeenCalledTimes(2);
  expect(await socialAvatar('youtube', 'a/../b')).toBeNull();
  expect(sites).toHaveBeenCalledTimes(2);
});

test('the download of a picture stops at the limit, however long it goes on', async () => {
  let sent = 0;
  const endless = new ReadableStream({
    pull: (stream) => {
      sent += 500_000;
      stream.enqueue(new Uint8Array(500_000));
    },
  });
  const headers = { 'content-type': 'image/png' };
  sites.mockImplementation((address) => (address === PICTURE ? new Response(endless, { headers }) : page(PICTURE)));
  expect(await socialAvatar('youtube', 'ana')).toBeNull();
  expect(sent).toBeLessThan(4_000_000);
  sites.mockImplementation((address) => (address === PICTURE ? picture(9, 'image/svg+xml') : page(PICTURE)));
  expect(await socialAvatar('youtube', 'ana')).toBeNull();
});
