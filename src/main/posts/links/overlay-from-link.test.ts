import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const ytDlp = vi.hoisted(() => ({ run: vi.fn() }));
vi.mock('../../tools/tool-downloads.ts', () => ({ waitForTool: async () => {} }));
vi.mock('../../tools/run-yt-dlp.ts', () => ({ runYtDlp: ytDlp.run }));

let folder = '';
let asked: { url: string; headers: Headers; body: string }[] = [];
let overlayFromLink: typeof import('./overlay-from-link.ts').overlayFromLink;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-post-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.resetModules();
  asked = [];
  ytDlp.run.mockReset().mockResolvedValue({ code: 1, stdout: '', stderr: 'ERROR: Unable to extract data' });
  ({ overlayFromLink } = await import('./overlay-from-link.ts'));
});
afterEach(() => {
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  rmSync(folder, { recursive: true });
});

type Answer = string | Response | (() => Response);

/** Stands in for the internet: the first entry that an address contains answers it. */
function answerWith(answers: Record<string, Answer>) {
  vi.stubGlobal('fetch', async (url: string, { headers, body }: RequestInit) => {
    asked.push({ url, headers: new Headers(headers), body: String(body ?? '') });
    const found = Object.entries(answers).find(([part]) => url.includes(part))?.[1];
    if (found === undefined) return new Response('', { status: 404 });
    if (typeof found === 'function') return found();
    return typeof found === 'string' ? new Response(found) : found.clone();
  });
}

const picture = (shade: number) => new Response(Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, shade]));
const keptPictures = () => readdirSync(join(folder, 'overlay-pictures'));

const tiktokPage = (detail: object) =>
  `<script id="__UNIVERSAL_DATA_FOR_REHYDRATION__" type="application/json">${JSON.stringify({
    __DEFAULT_SCOPE__: { 'webapp.video-detail': detail },
  })}</script>`;
const tiktokItem = {
  desc: 'We won 😭 #gaming',
  author: { uniqueId: 'ana', nickname: 'Ana', verified: true, avatarLarger: 'https://cdn.example/face' },
  statsV2: { diggCount: '1200', commentCount: '30', shareCount: '4', collectCount: '5', repostCount: '-1' },
  suggestedWords: ['first', 'boss fight'],
  music: { title: 'Night Drive', authorName: 'The Singer', coverLarge: 'https://cdn.example/cover' },
};

test('a TikTok post behind a short link gives its details and both pictures', async () => {
  const post = 'https://www.tiktok.com/@ana/video/73012345?x=1';
  answerWith({
    'vm.tiktok.com': new Response(null, {
      status: 301,
      headers: { Location: post, 'Set-Cookie': 'seen=1; Domain=.tiktok.com' },
    }),
    '/@ana/video/73012345': tiktokPage({ statusCode: 0, itemInfo: { itemStruct: tiktokItem } }),
    '/face': picture(1),
    '/cover': picture(2),
  });
  const answer = await overlayFromLink('vm.tiktok.com/ZMabc');
  expect(answer).toMatchObject({
    ok: true,
    details: {
      name: 'Ana',
      handle: 'ana',
      caption: 'We won 😭 #gaming',
      likes: 1200,
      shares: 4,
      song: 'Night Drive',
      artist: 'The Singer',
      searchText: 'boss fight',
      verified: true,
      picture: expect.stringMatching(/^[0-9a-f]{36}\.png$/),
      soundPicture: expect.stringMatching(/^[0-9a-f]{36}\.png$/),
    },
  });
  expect(answer.ok && answer.details).not.toHaveProperty('reposts');
  expect(keptPictures()).toHaveLength(2);
  expect(asked[1]?.headers.get('cookie')).toBe('seen=1');
});

test('texts too long for the settings are cut, never in the middle of a character', async () => {
  const desc = `${'a'.repeat(4999)}😭`;
  answerWith({ 'tiktok.com': tiktokPage({ itemInfo: { itemStruct: { ...tiktokItem, desc } } }) });
  const answer = await overlayFromLink('https://tiktok.com/@ana/video/1');
  expect(answer.ok && answer.details.caption).toBe('a'.repeat(4999));
});

test('the song inside an original sound is looked up', async () => {
  const tt2dsp = {
    tt_to_dsp_song_infos: [
      { Platform: 3, SongId: '7' },
      { Platform: 1, SongId: '99' },
    ],
  };
  const music = { original: true, title: 'original sound', coverLarge: '', tt2dsp };
  answerWith({
    '/lookup?id=99': JSON.stringify({ results: [{ kind: 'song', trackName: 'Inside', artistName: 'Someone' }] }),
    'tiktok.com': tiktokPage({ itemInfo: { itemStruct: { ...tiktokItem, music } } }),
  });
  const answer = await overlayFromLink('https://tiktok.com/@ana/video/1');
  expect(answer).toMatchObject({ ok: true, details: { song: 'Inside', artist: 'Someone', contains: true } });
});

const shortsPage = (status: string, likeText = '1.2K likes') => {
  const buttonViewModel = (buttonViewModel: object) => ({ buttonViewModel: { buttonViewModel } });
  const pill = (imageName: string, content: string) => ({
    reelCarouselButtonViewModel: buttonViewModel({
      iconImage: { clientResource: { imageName } },
      titleFormatted: { content },
    }),
  });
  const metadataItems = [
    { reelChannelBarViewModel: { channelName: { content: '@ana' } } },
    {
      reelCarouselViewModel: {
        buttonViewModels: [pill('MUSIC_NOTE_SYMBOL', 'Song · A · B'), pill('PLAY_ARROW', 'More')],
      },
    },
    { shortsSuggestedActionViewModel: { text: { content: 'Search "boss"' } } },
    { shortsVideoTitleViewModel: { text: { content: 'A title with a } in it' } } },
  ];
  const toggle = { toggledButtonViewModel: { buttonViewModel: { accessibilityText: likeText } } };
  const buttonViewModels = [
    { likeButtonViewModel: { toggleButtonViewModel: { toggleButtonViewModel: toggle } } },
    { buttonViewModel: { iconName: 'SHORTS_COMMENT', title: '312' } },
  ];
  const model = {
    metapanel: { reelMetapanelViewModel: { metadataItems } },
    actionBar: { reelActionBarViewModel: { buttonViewModels } },
  };
  const player = { playabilityStatus: { status }, videoDetails: { author: 'Ana' } };
  const overlay = { reelPlayerOverlayRenderer: { playerOverlay: { reelPlayerOverlayViewModel: model } } };
  return `<script>var ytInitialPlayerResponse = ${JSON.stringify(player)};var x;</script>
    <script>var ytInitialData = ${JSON.stringify({ overlay })};</script>`;
};

test('a YouTube Short gives its details, and its channel says whether it is verified', async () => {
  const seal = {
    element: {
      type: { imageType: { image: { sources: [{ clientResource: { imageName: 'CHECK_CIRCLE_FILLED' } }] } } },
    },
  };
  const text = { content: 'Ana', attachmentRuns: [seal] };
  const pageHeaderViewModel = { title: { dynamicTextViewModel: { text } } };
  const header = { pageHeaderRenderer: { content: { pageHeaderViewModel } } };
  answerWith({
    '/shorts/abcdefghij1?hl=en': shortsPage('OK'),
    '/@ana': `<script>var ytInitialData = ${JSON.stringify({ header })};</script>`,
  });
  expect(await overlayFromLink('https://youtube.com/shorts/abcdefghij1')).toMatchObject({
    ok: true,
    details: {
      name: 'Ana',
      handle: 'ana',
      caption: 'A title with a } in it',
      likes: 1200,
      hideLikes: false,
      comments: 312,
      song: 'Song',
      artist: 'A · B',
      related: 'More',
      searchText: 'boss',
      verified: true,
      soundPicture: null,
    },
  });
  expect(asked[0]?.headers.get('cookie')).toBe('SOCS=CAI');
});

test('a like button without a number means hidden likes', async () => {
  answerWith({ '/shorts/': shortsPage('OK', 'Like') });
  const answer = await overlayFromLink('https://youtube.com/shorts/abcdefghij1');
  expect(answer).toMatchObject({ ok: true, details: { hideLikes: true } });
  expect(answer.ok && answer.details).not.toHaveProperty('likes');
});

test('an Instagram post is asked for as its page does it, and its song gets a cover', async () => {
  const media = {
    user: { username: 'ana', full_name: 'Ana B', is_verified: false, profile_pic_url: 'https://cdn.example/face' },
    caption: { text: 'Look' },
    like_count: 5,
    comment_count: 2,
    clips_metadata: { music_info: { music_asset_info: { title: 'Night Drive', display_artist: 'The Singer' } } },
  };
  const songs = [
    {
      kind: 'song',
      trackName: 'Night Drive',
      artistName: 'Another',
      artworkUrl100: 'https://cdn.example/a/100x100bb.jpg',
    },
    {
      kind: 'song',
      trackName: 'Night Drive (feat. Me)',
      artistName: 'The Singer',
      artworkUrl100: 'https://cdn.example/cover/100x100bb.jpg',
    },
  ];
  answerWith({
    '/api/graphql': JSON.stringify({ data: { xig_polaris_media: { if_not_gated_logged_out: media } } }),
    get_ruling_for_content: '{}',
    '/search?term=Night+Drive+The+Singer': JSON.stringify({ results: songs }),
    '/face': picture(1),
    '/cover/600x600bb.jpg': picture(2),
    'instagram.com/': () =>
      new Response('<script id="__eqmc">{"l":"token"}</script>', {
        headers: { 'Set-Cookie': 'csrftoken=secret; Secure' },
      }),
  });
  const answer = await overlayFromLink('https://www.instagram.com/reel/BAAAB/');
  expect(answer).toMatchObject({
    ok: true,
    details: { name: 'Ana B', likes: 5, song: 'Night Drive', soundPicture: expect.stringContaining('.png') },
  });
  const query = asked.find(({ url }) => url.includes('graphql'));
  expect(query?.headers.get('x-csrftoken')).toBe('secret');
  expect(new URLSearchParams(query?.body).get('lsd')).toBe('token');
  expect(new URLSearchParams(query?.body).get('variables')).toBe('{"media_id":"16777217"}');
});

test.each([
  ['https://tiktok.com/@ana/video/1', { 'tiktok.com': tiktokPage({ statusCode: 10222 }) }, 'private'],
  ['https://tiktok.com/@ana/video/1', { 'tiktok.com': tiktokPage({ statusCode: 10204 }) }, 'private'],
  ['https://tiktok.com/@ana/video/1', { 'tiktok.com': tiktokPage({ statusCode: 1 }) }, 'notFound'],
  ['https://vm.tiktok.com/ZM', { 'vm.tiktok.com': 'a profile page' }, 'notFound'],
  ['https://youtu.be/abcdefghij1', { '/shorts/': shortsPage('LOGIN_REQUIRED') }, 'private'],
  ['https://youtu.be/abcdefghij1', { '/shorts/': shortsPage('ERROR') }, 'notFound'],
  [`https://instagram.com/p/BAAAB${'x'.repeat(28)}`, { 'instagram.com': '{}' }, 'private'],
  ['https://instagram.com/p/BAAAB', { 'instagram.com': '{"title":"Post isn\'t available"}' }, 'notFound'],
])('%s: a post that shows nothing says why', async (link, answers: Record<string, Answer>, problem) => {
  answerWith(answers);
  expect(await overlayFromLink(link)).toMatchObject({ ok: false, problem });
  expect(ytDlp.run).not.toHaveBeenCalled();
});

test.each([
  ['ERROR: [TikTok] 1: rate-limit reached', 'unread'],
  ['WARNING: x\nERROR: This video is private', 'private'],
  ['ERROR: HTTP Error 404', 'notFound'],
])('a page that says nothing is left to yt-dlp: %s', async (stderr, problem) => {
  answerWith({ 'tiktok.com': '<p>Another structure</p>' });
  ytDlp.run.mockResolvedValue({ code: 1, stdout: '', stderr });
  expect(await overlayFromLink('https://tiktok.com/@ana/video/1')).toEqual({ ok: false, problem, site: 'tiktok' });
});

test('what yt-dlp reads fills the details too', async () => {
  answerWith({ 'tiktok.com': '' });
  const info = {
    uploader: 'ana',
    channel: 'Ana',
    description: 'Hi',
    like_count: 3,
    repost_count: 2,
    track: 'original sound - ana',
  };
  ytDlp.run.mockResolvedValue({ code: 0, stdout: `${JSON.stringify(info)}\n`, stderr: '' });
  const details = {
    handle: 'ana',
    name: 'Ana',
    caption: 'Hi',
    likes: 3,
    shares: 2,
    song: '',
    artist: '',
    soundPicture: null,
  };
  expect(await overlayFromLink('https://tiktok.com/@ana/video/1')).toEqual({ ok: true, details });
});

test('a page without an end and a picture that is too large are given up', async () => {
  const endless = () =>
    new Response(new ReadableStream({ pull: (stream) => stream.enqueue(new Uint8Array(1_000_000)) }));
  answerWith({ 'tiktok.com': endless });
  expect(await overlayFromLink('https://tiktok.com/@ana/video/1')).toMatchObject({ ok: false, problem: 'unread' });
  answerWith({ 'tiktok.com': tiktokPage({ itemInfo: { itemStruct: tiktokItem } }), 'cdn.example': endless });
  const answer = await overlayFromLink('https://tiktok.com/@ana/video/1');
  expect(answer).toMatchObject({ ok: true, details: { soundPicture: null } });
  expect(answer.ok && answer.details).not.toHaveProperty('picture');
});
