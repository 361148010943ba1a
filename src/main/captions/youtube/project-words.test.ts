/*
 * Checks the way from raw YouTube tracks to a project's timed words, with no network: tracks are
 * plain objects in the shape that the parsers read. The first tests parse tracks, the next align
 * written words with heard ones and time whole lines, and the last map the result onto a clip's
 * timeline. Times are compared as rounded text, so that floating-point noise doesn't fail a test.
 */
import { describe, expect, it } from 'vitest';
import type { CaptionWord } from '../../../shared/project/caption.ts';
import { sampleClip, sampleMedia, sampleProject } from '../../../shared/project/samples.ts';
import { alignmentKey, alignWords } from './align-words.ts';
import { type VideoCaptions, youtubeCaptionWords, youtubeClips } from './project-words.ts';
import { timeCaptionLines } from './time-lines.ts';
import { autoCaptionWords, subtitleLines } from './track-words.ts';

/**
 * A segment without an offset leaves the key out altogether, and the parser then counts it from
 * the start of the event.
 */
const event = (tStartMs: number, dDurationMs: number, ...segs: [text: string, offset?: number][]) => ({
  tStartMs,
  dDurationMs,
  segs: segs.map(([utf8, tOffsetMs]) => ({ utf8, ...(tOffsetMs !== undefined && { tOffsetMs }) })),
});
/** As "hello 1–1.5". */
const timesOf = (words: readonly CaptionWord[]) =>
  words.map(({ text, start, end }) => `${text} ${Number(start.toFixed(2))}–${Number(end.toFixed(2))}`);
const word = (text: string, start: number, end = start + 0.4) => ({ text, start, end });

describe('a track', () => {
  it('of what YouTube heard gives words', () => {
    const events = [
      event(1000, 2000, ['hello'], [' big world', 500]),
      event(5000, 1000, ['[Music]']),
      event(7000, 1000, ['heat'], [' heat', 500]),
      event(8000, 1000, ['>> what the [ __ ]']),
      { segs: 'junk' },
      null,
    ];
    // "big" and "world" share 1.5–3 by their characters: 1.5 + 1.5 × 3/8 gives 2.06. An event of
    // nothing but "heat" is dropped, and malformed events count as empty.
    const words = ['hello 1–1.5', 'big 1.5–2.06', 'world 2.06–3', 'what 8–8.36', 'the 8.36–8.64', '**** 8.64–9'];
    expect(timesOf(autoCaptionWords({ events }))).toEqual(words);
    expect(autoCaptionWords({})).toEqual([]);
  });

  it('that somebody wrote gives lines without sounds and speakers', () => {
    const events = [
      event(4000, 1000, ['♪ [door closes] ♪']),
      event(2000, 1000, ['- HOST: hello there\nMR. X: hi >>You: see?']),
    ];
    // "You:" stays because only names in capitals are taken for speakers; the line of mere sounds
    // has no words left and goes.
    expect(subtitleLines({ events })).toEqual([{ start: 2, end: 3, words: ['hello', 'there', 'hi', 'You:', 'see?'] }]);
  });
});

describe('written words', () => {
  // Each heard word lasts one second from its place, so a time tells which word was matched: 1–3
  // spans the second and third.
  const find = (written: string, heard: string) => {
    const words = heard.split(' ').map((text, place) => ({
      key: alignmentKey(text),
      hidden: /^\*+$/.test(text),
      start: place,
      end: place + 1,
    }));
    const keys = written.split(' ').map(alignmentKey);
    const { timed } = alignWords(keys, [...keys.keys()], words);
    return timed
      .map((time) => (time ? `${Number(time.start.toFixed(1))}–${Number(time.end.toFixed(1))}` : '?'))
      .join(' ');
  };

  // "all right" shares one heard "alright" by letters, 3 of 8, hence the border at 0.4.
  it.each([
    ['twenty percent okay', '20 % ok', '0–1 1–2 2–3'],
    ['all right alright', 'alright all right', '0–0.4 0.4–1 1–3'],
    ['what the heck man', 'what the **** man', '0–1 1–2 2–3 3–4'],
    ['we were playing', 'well we playin', '1–2 ? 2–3'],
    ['something else', 'not at all', '? ?'],
  ])('"%s" are found in "%s"', (written, heard, times) => {
    expect(find(written, heard)).toBe(times);
  });

  it('are timed by what was heard, also where the subtitles are late', () => {
    const lines = [
      { start: 1, end: 3, words: ['so', 'this', 'is', 'it'] },
      { start: 4, end: 5, words: ['really', 'now'] },
    ];
    const heard = [word('so', 3), word('this', 3.5), word('it', 4.6), word('now', 6.8)];
    // The first line turns out about 2 seconds late. "is" fills the gap between its neighbours,
    // while "really" gets 7 characters × 0.04 seconds before "now": 6.8 − 0.28 = 6.52.
    expect(timesOf(timeCaptionLines(lines, heard))).toEqual([
      'so 3–3.4',
      'this 3.5–3.9',
      'is 3.9–4.6',
      'it 4.6–5',
      'really 6.52–6.8',
      'now 6.8–7.2',
    ]);
  });
});

describe('a project', () => {
  // The footage starts at second 100 of the video, so the clip below plays 110–120 at double
  // speed.
  const source = { platform: 'youtube', url: 'https://youtu.be/a_b-c1d2e3F', at: 100 } as const;
  const projectOf = (from: object = source) =>
    sampleProject({
      media: [sampleMedia({ duration: 60, hasAudio: true, source: { ...source, ...from } })],
      video: [sampleClip({ in: 10, duration: 5, speed: 2 })],
    });
  const words = [word('before', 109), word('spoken', 112), word('over', 119.8), word('after', 121)];
  const lines = [{ start: 112, end: 113, words: ['Spoken,'] }];
  const ask = (captions: VideoCaptions | undefined, heard: CaptionWord[] | null = null) =>
    youtubeCaptionWords(youtubeClips(projectOf()) ?? [], () => captions, heard);

  it('takes the words of its stretch of the video', () => {
    expect(ask({ words, lines: [] })).toMatchObject({ model: 'youtube' });
    const answer = ask({ words, lines: [] });
    // 119.8 becomes (119.8 − 110) / 2 = 4.9, and the end is cut at the clip's end, 5.
    expect(answer && answer !== 'hear' && timesOf(answer.words)).toEqual(['spoken 1–1.2', 'over 4.9–5']);
    expect(ask({ words, lines })).toEqual({
      model: 'youtube-subtitles',
      words: [{ text: 'Spoken,', start: 1, end: expect.closeTo(1.2) }],
    });
  });

  it('needs heard words for lines alone, and nothing else helps where the captions end', () => {
    expect(ask({ words: [], lines })).toBe('hear');
    // Words from the speech model are in timeline seconds, unlike the track's, which are in
    // seconds of the video.
    const heard = ask({ words: [], lines }, [word('spoken', 1.5, 1.7)]);
    expect(heard && heard !== 'hear' && timesOf(heard.words)).toEqual(['Spoken, 1.5–1.7']);
    expect(ask({ words: [], lines: [{ start: 300, end: 301, words: ['later'] }] })).toBeNull();
    expect(ask(undefined)).toBeNull();
  });

  // Each case spoils one thing that a clip needs: the platform, its place in the video, or a
  // usable video id.
  it.each([{ platform: 'twitch' }, { at: null }, { url: 'https://youtu.be/short' }])('from %j has none', (from) => {
    expect(youtubeClips(projectOf(from))).toBeNull();
  });
});
