import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fetchSegments, renewedAddresses } from './fetch-segments.ts';
import { readMediaPlaylist } from './media-playlist.ts';

/** Waits pass at once, by a clock of their own. */
const clock = vi.hoisted(() => ({ now: 1000, waits: [] as number[] }));
vi.mock('node:timers/promises', () => ({
  setTimeout: async (ms: number, _: undefined, { signal }: { signal: AbortSignal }) => {
    clock.now += ms;
    clock.waits.push(ms);
    signal.throwIfAborted();
  },
}));

const asked: string[] = [];
/** What each address answers, one time after the other; 200 from then on. */
let answers: Record<string, (number | 'gone')[]> = {};

beforeEach(() => {
  vi.spyOn(performance, 'now').mockImplementation(() => clock.now);
  clock.waits.length = 0;
  asked.length = 0;
  answers = {};
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(address);
    const status = answers[address]?.shift() ?? 200;
    if (status === 'gone') throw new TypeError('fetch failed');
    return new Response(status === 200 ? address : null, { status });
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const segments = (from: string, count = 10) =>
  Array.from({ length: count }, (_, n) => ({ url: `https://${from}/${n}` }));

async function fetched(from: string, renew?: () => Promise<string[]>, count?: number) {
  const taken: string[] = [];
  const signal = AbortSignal.timeout(60_000);
  await fetchSegments(segments(from, count), (bytes) => taken.push(String(bytes)), { signal, ...(renew && { renew }) });
  return taken;
}

test('segments come in order, however the site fails meanwhile, and no more than seven are held', async () => {
  answers['https://site.test/0'] = [503, 'gone', 500];
  expect(await fetched('site.test')).toEqual(segments('site.test').map(({ url }) => url));
  expect(clock.waits).toEqual([2000, 5000, 15_000]);

  asked.length = 0;
  let free = () => {};
  const slow = new Promise<void>((resolve) => {
    free = resolve;
  });
  const all = fetchSegments(segments('slow.test'), () => slow, { signal: AbortSignal.timeout(60_000) });
  await vi.waitFor(() => expect(asked).toHaveLength(7));
  free();
  await all;
});

test.each([
  ['a site that never answers', 'site.test', Array(4).fill('gone'), "couldn't be reached"],
  ['too many requests', 'site.test', [429], 'too many requests'],
  ['a refusal', 'site.test', [401], 'answered 401'],
  ["YouTube's pacing", 'x.googlevideo.com', [401, 401, 401, 401], '4 times in a row'],
])('%s ends it', async (_, host, statuses, message) => {
  answers[`https://${host}/1`] = [...statuses];
  await expect(fetched(host)).rejects.toThrow(message);
});

test('a site that gives nothing at all is given up soon where somebody waits, a later gap is waited out', async () => {
  const signal = AbortSignal.timeout(60_000);
  const take = () => fetchSegments(segments('site.test'), () => {}, { signal, isHurried: true });
  answers['https://site.test/1'] = ['gone', 'gone', 'gone'];
  await take();
  expect(clock.waits).toEqual([2000, 5000, 15_000]);
  clock.waits.length = 0;
  answers['https://site.test/0'] = ['gone', 'gone'];
  await expect(take()).rejects.toThrow("couldn't be reached");
  expect(clock.waits).toEqual([1000]);
});

test('addresses that stopped working are renewed once, and nothing is fetched again', async () => {
  answers['https://old.test/7'] = [404];
  const renew = vi.fn(async () => segments('new.test').map(({ url }) => url));
  const taken = await fetched('old.test', renew);
  expect(taken.map((address) => new URL(address).host)).toEqual([
    ...Array(7).fill('old.test'),
    ...Array(3).fill('new.test'),
  ]);
  expect(asked.filter((address) => address.startsWith('https://new.test'))).toHaveLength(3);

  answers['https://old.test/7'] = [404];
  answers['https://new.test/8'] = [403];
  await expect(fetched('old.test', renew)).rejects.toThrow('answered 403');
  answers['https://old.test/7'] = [404];
  await expect(fetched('old.test', async () => ['https://new.test/0'])).rejects.toThrow('answered 404');
});

test('a renewed list must tell of the same segments', () => {
  const list = (...starts: number[]) =>
    starts.map((start) => ({ url: `https://site.test/${start}`, start, duration: 10 }));
  expect(renewedAddresses(list(10, 20), list(0, 10.001, 20, 30))).toHaveLength(2);
  expect(renewedAddresses(list(10, 20), list(10, 20.02))).toBeNull();
});

test.each([
  [
    '#EXT-X-MAP:URI="init.mp4"\n#EXTINF:9.5,\n../1.ts\n#EXTINF:10,live\r\n2.ts\n#EXT-X-ENDLIST',
    '0+9.5 9.5+10 init ended',
  ],
  ['#EXT-X-KEY:METHOD=NONE\n#EXTINF:10,\n1.ts', '0+10'],
  ['#EXT-X-KEY:METHOD=AES-128,URI="key"\n#EXTINF:10,\n1.ts', null],
  ['#EXT-X-STREAM-INF:BANDWIDTH=1\nlow.m3u8', null],
  ['#EXTINF:10,\n#EXT-X-BYTERANGE:5@0\n1.ts', null],
  ['#EXTINF:10,\n1.ts\n2.ts', null],
  ['#EXTINF:10,\nfile:///etc/passwd', null],
  ['#EXT-X-ENDLIST', null],
])('the playlist %j', (lines, expected) => {
  const list = readMediaPlaylist(`#EXTM3U\n${lines}\n`, 'https://site.test/vod/low/index.m3u8');
  const told = list && [
    ...list.segments.map(({ start, duration }) => `${start}+${duration}`),
    ...(list.init === 'https://site.test/vod/low/init.mp4' ? ['init'] : []),
    ...(list.ended ? ['ended'] : []),
  ];
  expect(told?.join(' ') ?? null).toBe(expected);
});
