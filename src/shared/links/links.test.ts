import { describe, expect, it } from 'vitest';
import { checkPastedLink, pastedLinks, singleLinkIn } from './pasted-links.ts';
import { checkSourceUrl } from './source-url.ts';

const uuid = '0d5b9c1e-7a43-4c0e-9f7e-2b6a1d3c5e7f';

/** The check in one line: "twitch vod 123 @90". */
function read(text: string) {
  const check = checkPastedLink(text);
  if (check.status === 'unsupported-page') return `${check.platform} page`;
  if (check.status !== 'ok') return check.status;
  const { platform, kind, id, start } = check.link;
  return `${platform} ${kind} ${id}${start === undefined ? '' : ` @${start}`}`;
}

describe('a link', () => {
  it.each([
    ['https://www.twitch.tv/videos/2312345678?t=1h2m3s', 'twitch vod 2312345678 @3723'],
    ['twitch.tv/SomeOne', 'twitch live someone'],
    ['https://www.twitch.tv/someone/clip/FunnyClip-abc_1', 'twitch clip FunnyClip-abc_1'],
    ['https://clips.twitch.tv/FunnyClip-abc_1', 'twitch clip FunnyClip-abc_1'],
    ['https://m.twitch.tv/clip/FunnyClip-abc_1', 'twitch clip FunnyClip-abc_1'],
    ['https://www.twitch.tv/someone/video/2312345678', 'twitch vod 2312345678'],
    ['https://www.twitch.tv/someone/v/2312345678?t=5s', 'twitch vod 2312345678 @5'],
    ['https://www.twitch.tv/directory', 'twitch page'],
    ['https://www.twitch.tv/someone/about', 'twitch page'],
    ['https://twitch.tv', 'twitch page'],
    [`https://kick.com/some-one/videos/${uuid}`, `kick vod ${uuid}`],
    [`kick.com/video/${uuid}`, `kick vod ${uuid}`],
    ['https://kick.com/some-one/clips/clip_01ABC', 'kick clip clip_01ABC'],
    ['https://kick.com/some-one?clip=clip_01ABC', 'kick clip clip_01ABC'],
    ['https://kick.com/Some-One', 'kick live some-one'],
    ['https://kick.com/browse', 'kick page'],
    ['https://www.youtube.com/watch?list=x&v=a_b-c1d2e3F&t=90s', 'youtube vod a_b-c1d2e3F @90'],
    ['https://youtu.be/a_b-c1d2e3F?start=12', 'youtube vod a_b-c1d2e3F @12'],
    ['youtube.com/live/a_b-c1d2e3F', 'youtube vod a_b-c1d2e3F'],
    ['https://m.youtube.com/shorts/a_b-c1d2e3F', 'youtube vod a_b-c1d2e3F'],
    ['https://www.youtube.com/embed/a_b-c1d2e3F?start=12', 'youtube vod a_b-c1d2e3F @12'],
    ['https://www.youtube.com/embed/videoseries?list=x', 'youtube page'],
    ['https://www.youtube.com/@J%C3%BCrgen/streams', 'youtube live @Jürgen'],
    ['https://www.youtube.com/channel/UCabc-_1', 'youtube live UCabc-_1'],
    ['https://www.youtube.com/clip/Ugkx1', 'youtube clip Ugkx1'],
    ['https://www.youtube.com/playlist?list=x', 'youtube page'],
    ['https://example.com/film.mp4', 'web vod https://example.com/film.mp4'],
    ['https://twitch.tv@example.com/x', 'web vod https://twitch.tv@example.com/x'],
    ['https://constructor/', 'web vod https://constructor/'],
    ['example.com/film.mp4', 'unrecognized'],
    ['--exec=rm', 'unrecognized'],
    ['javascript:alert(1)', 'unrecognized'],
    ['someone', 'unrecognized'],
    ['  ', 'empty'],
  ])('%s is %s', (text, read_) => {
    expect(read(text)).toBe(read_);
  });

  it('opens securely on the sites we know', () => {
    const check = checkSourceUrl('http://kick.com/someone');
    expect(check).toMatchObject({ link: { url: 'https://kick.com/someone' } });
  });
});

describe('a pasted text', () => {
  const sentence = 'Look (https://www.twitch.tv/videos/12)! It’s “twitch.tv/someone”, or twitch.tv/videos/13.';

  it('gives its different links, as one or as too many', () => {
    expect(pastedLinks(sentence)).toEqual([
      'https://www.twitch.tv/videos/12',
      'twitch.tv/someone',
      'twitch.tv/videos/13',
    ]);
    expect(read(sentence)).toBe('several-links');
    expect(read('this one: https://www.kick.com/someone\nkick.com/someone')).toBe('kick live someone');
  });

  it('offers a single link of a known site only', () => {
    expect(singleLinkIn('see twitch.tv/videos/12, please')).toBe('https://twitch.tv/videos/12');
    expect(singleLinkIn(sentence)).toBeNull();
    expect(singleLinkIn('https://example.com/film.mp4')).toBeNull();
    expect(singleLinkIn(`https://kick.com/someone?x=${'x'.repeat(2000)}`)).toBeNull();
  });
});
