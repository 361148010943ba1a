import { expect, test } from 'vitest';
import { youtubeVideoId } from '../youtube-video.ts';
import { choosePlayback } from './choose-playback.ts';
import { readLinkInfo } from './link-info.ts';
import { siteRefusal, ytDlpError } from './site-refusal.ts';

const track = (query: string) => ({ url: `https://www.youtube.com/api/timedtext?v=x&${query}` });
const heard = track('kind=asr&lang=en&fmt=vtt');

/** As "heard &lang=en-GB": what was taken for either. */
const tracksOf = (language: string, requested_subtitles: unknown) => {
  const { captions, subtitles } = readLinkInfo(JSON.stringify({ language, requested_subtitles }));
  return [captions, subtitles].map((address) => address?.replace(/^.*v=x&/, '') ?? null);
};

test.each([
  [
    'both tracks',
    'en',
    { 'en-orig': heard, en: track('lang=en') },
    ['kind=asr&lang=en&fmt=json3', 'lang=en&fmt=json3'],
  ],
  ['the own English', 'en-GB', { en: track('lang=en'), 'en-GB': track('lang=en-GB') }, [null, 'lang=en-GB&fmt=json3']],
  ['plain English first', 'en', { 'en-US': track('lang=en-US'), en: track('lang=en') }, [null, 'lang=en&fmt=json3']],
  ['no translations', 'en', { en: track('lang=de&tlang=en'), 'en-orig': track('lang=en') }, [null, null]],
  ['only English videos', 'de', { 'en-orig': heard }, [null, null]],
  ['no tracks', 'en', null, [null, null]],
])('captions of a link: %s', (_, language, tracks, expected) => {
  expect(tracksOf(language, tracks)).toEqual(expected);
});

test.each([
  ['https://youtu.be/a_b-c1d2e3F?t=3', 'a_b-c1d2e3F'],
  ['https://www.youtube.com/clip/Ugkx1abcdef', null],
  ['https://www.youtube.com/@a_b-c1d2e3F', null],
  ['https://www.twitch.tv/videos/12345678901', null],
])('%s opens the video %s', (link, id) => {
  expect(youtubeVideoId(link)).toBe(id);
});

/** As yt-dlp prints it: "720 https avc1 -" is a file of pictures, "m3u8 - mp4a" a sound. */
function formatsOf(...lines: string[]) {
  const formats = lines.map((line, place) => {
    const [id = '', protocol = '', vcodec, acodec, count = 9] = line.split(' ');
    const coding = (codec?: string) => (codec === '-' ? 'none' : codec);
    const pieces = protocol === 'dash' ? { target_duration: 2, 'fragments.0.fragment_count': Number(count) } : {};
    const url = `https://site.test/${place}`;
    const height = Number.parseInt(id, 10) || null;
    return { format_id: id, url, protocol, height, vcodec: coding(vcodec), acodec: coding(acodec), ...pieces };
  });
  return readLinkInfo(`{}\n${JSON.stringify(formats)}\nNA`).formats;
}

test.each([
  [
    'segments with both',
    ['low m3u8 - mp4a', '480 m3u8 avc1 mp4a', '720 m3u8 avc1 mp4a', '1080 m3u8 vp9 opus'],
    'hls 720+480',
  ],
  ['segments of one each', ['233 m3u8 -', '234 m3u8 -', '720 m3u8 avc1 -', '18 https avc1 mp4a'], 'hls 720 with 234'],
  [
    'a file for each',
    ['140-drc https - mp4a', '140 https - mp4a', '251 https - opus', '720 https avc1 -'],
    'split 720 with 140',
  ],
  ['numbered pieces', ['140 dash - mp4a', '720 dash avc1 -', '1080 dash vp9 -'], 'hls 720 with 140'],
  ['more pieces than there can be', ['140 dash - mp4a 1000000000', '720 dash avc1 - 1000000000'], null],
  ['one file', ['360 https avc1 mp4a', '1080 https vp9 -'], 'split 360 with 360'],
  ['nothing that plays', ['1080 https vp9 opus', '720 rtmp avc1 mp4a'], null],
])('a VOD in %s', (_, lines, expected) => {
  const playback = choosePlayback(formatsOf(...lines));
  const video = playback?.kind === 'hls' ? playback.video : playback ? [playback.video] : [];
  const sound = playback?.audio ? ` with ${playback.audio.id}` : '';
  expect(playback && `${playback.kind} ${video.map(({ id }) => id).join('+')}${sound}`).toBe(expected);
});

test.each([
  ['ERROR: [youtube] abcdefghijk: Private video. Sign in if you have been granted access', 'private'],
  ['ERROR: [youtube] x: Sign in to confirm your age. This video may be inappropriate', 'age-restricted'],
  ['ERROR: [twitch:vod] 12: This video is only available to subscribers; requires payment', 'members-only'],
  ['ERROR: [youtube] x: The uploader has not made this video available in your country', 'region'],
  ["ERROR: [youtube] x: Sign in to confirm you're not a bot. Use --cookies", 'busy'],
  ['ERROR: [twitch:vod] 12: Video 12 does not exist', 'gone'],
  ['ERROR: [youtube] x: Premieres in 5 hours', 'not-started'],
  ['ERROR: [youtube] x: This live event will begin in a few moments.', 'not-started'],
  ['ERROR: Unsupported URL: https://example.com/', 'no-video'],
  ['ERROR: [youtube] x: Video unavailable', 'restricted'],
  ['WARNING: [x] Private video\nERROR: unable to download video data: <urlopen error timed out>', null],
])('%s: %s', (stderr, expected) => {
  expect(siteRefusal(ytDlpError(stderr) ?? '')).toBe(expected);
});
