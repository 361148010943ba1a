import { expect, test } from 'vitest';
import { readLinkInfo } from './link-info.ts';
import { youtubeVideoId } from './youtube-video.ts';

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
