/*
 * Tests the search for moments and the captions on made-up VODs. The loudness comes from a
 * function of time and a repeatable chance, so expected places can be written down exactly. The
 * words are spread over time by hand, and the captions are compared as whole texts.
 */
import { expect, test } from 'vitest';
import { LOUD_PER_SECOND } from '../../src/shared/highlights/limits.ts';
import type { PartWord } from '../../src/shared/highlights/service-requests.ts';
import { findMoments, withLaterMoments } from './find-moments.ts';
import { writeCaptions } from './write-captions.ts';

/** A VOD whose loudness somebody makes up, in decibels; always the same one. */
function vod(seconds: number, levelAt: (time: number, chance: number) => number) {
  // The same seed each time makes a longer VOD begin with just the values of a shorter one, which
  // the tests of growing VODs need. The products stay below 2 ** 53, so they are exact.
  let seed = 1;
  return Array.from({ length: seconds * LOUD_PER_SECOND }, (_, place) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return levelAt(place / LOUD_PER_SECOND, seed / 2_147_483_647);
  });
}

/** People pause between their words. */
const talk = (_: number, chance: number) => (chance < 0.25 ? -55 : -30 + 8 * chance);
/**
 * Each shout adds 14 decibels from two seconds before its time to two seconds after.
 */
const shoutsAt =
  (...times: number[]) =>
  (time: number, chance: number) =>
    talk(time, chance) + (times.some((at) => Math.abs(time - at) <= 2) ? 14 : 0);
/**
 * Rounded to tens, because the highest score can lie a little beside the middle of a shout.
 */
const timesOf = async (loud: number[], words: PartWord[] = []) =>
  (await findMoments({ loud, words })).map(({ time }) => Math.round(time / 10) * 10);

test.each([
  ['short talk with shouts', 200, shoutsAt(40, 100, 160), [40, 100, 160]],
  ['hours of talk with shouts', 7200, shoutsAt(600, 3610, 7000), [600, 3610, 7000]],
  ['hours of talk', 7200, talk, []],
  [
    'talk with a knock on the microphone now and then, and a short shout',
    3600,
    (time: number, chance: number) => {
      // The knock fills two neighbouring values, which levelsOf counts no higher than the third
      // loudest. The shout at 1000 fills four, so enough of it remains.
      if (time % 600 === 300 || time % 600 === 300.5) return -6;
      return talk(time, chance) + (time >= 1000 && time < 1002 ? 20 : 0);
    },
    [1000],
  ],
  ['silence', 7200, () => -120, []],
  [
    'steady noise with loud places',
    7200,
    (time: number, chance: number) => -40 + chance + (time % 2400 > 2390 ? 12 : 0),
    [2390, 4790, 7190],
  ],
] as const)('in %s there are exactly the loud places', async (_, seconds, levelAt, times) => {
  const found = await timesOf(vod(seconds, levelAt));
  expect(found).toHaveLength(times.length);
  for (const [place, time] of times.entries()) expect(Math.abs((found[place] ?? 0) - time)).toBeLessThanOrEqual(10);
});

test('laughter makes a moment too, and a VOD that grows keeps those it had', async () => {
  // One exciting word adds 0.7 and a moment needs 3, so a single one is too little on plain talk.
  // Five close together would add 3.5, which is cut to 3 and just suffices.
  const laughs = [0, 1, 2, 3, 4].map((more) => ({ w: 'haha', s: 300 + more / 2, e: 300.4 + more / 2 }));
  expect(await timesOf(vod(900, talk), laughs)).toEqual([300]);
  const levelAt = shoutsAt(600, 1800);
  const [before, later] = await Promise.all(
    [3600, 5400].map((seconds) => findMoments({ loud: vod(seconds, levelAt), words: [] })),
  );
  // Scores and spans must match too. What is usual is judged by five minutes on either side, so
  // what comes after 3600 can't change the scores around 600 and 1800.
  expect(later).toEqual(before);
});

test.each(['Ha ha ha', 'Ha-ha-ha!', 'Ahahaha', 'хахаха', 'は は は、', 'ㅋㅋㅋ', '하하하', 'すごい！', 'Jajaja'])(
  '%s is exciting, the more often it is heard',
  async (text) => {
    // Each turn is split at its blanks, so "Ha ha ha" arrives as three words a tenth of a second
    // apart. "すごい！" counts through its exclamation mark.
    const words = [0, 1, 2, 3, 4].flatMap((turn) =>
      `so ${text}`
        .split(' ')
        .map((w, place) => ({ w, s: 300 + turn / 2 + place / 10, e: 300 + turn / 2 + place / 10 })),
    );
    expect(await timesOf(vod(900, talk), words)).toEqual([300]);
  },
);

test('a list that was shown keeps its moments, also where an hour has better ones by now', async () => {
  // Somebody shouts every three minutes, louder each time.
  const levelAt = (time: number, chance: number) => talk(time, chance) + (time % 180 > 176 ? 12 + time / 300 : 0);
  const shown = await findMoments({ loud: vod(1000, levelAt), words: [] });
  const found = await findMoments({ loud: vod(3600, levelAt), words: [] });
  // The hour has 20 shouts and room for 12 moments. The louder, later ones win, so a fresh search
  // drops the first ones that were shown.
  expect(found[0]).not.toEqual(shown[0]);
  const list = withLaterMoments({ highlights: shown, seconds: 1000 }, found);
  expect(list.slice(0, shown.length)).toEqual(shown);
  expect(list.length).toBeGreaterThan(shown.length);
  expect(list.every(({ time }, place) => place === 0 || time > (list[place - 1]?.end ?? 0))).toBe(true);
  // The shown moments take their room in the hour first, and later ones fill only what is left of
  // the 12.
  expect(list).toHaveLength(12);
});

test('a caption says what was said at the peak first', () => {
  const say = (text: string, from: number) =>
    text.split(' ').map((w, place) => ({ w, s: from + place / 2, e: from + place / 2 + 0.4 }));
  const words = [
    ...say('so we wait here.', 20),
    ...say("what a shot, it's 5 o'clock and I never saw one like it!", 30),
    ...say('hahaha', 40),
  ];
  // The peak at 32 falls on "5", in the second sentence. The first one lies within the span as
  // well, but the caption must not begin with it.
  const highlight = { time: 32, level: 'likely', start: 18, end: 45 } as const;
  const written = writeCaptions(words, highlight, 'Luna Plays');
  expect(written?.short?.[0]).toBe("What a shot, it's 5 o'clock and I 😂 #LunaPlays");
  expect(written?.detailed?.[0]).toBe("What a shot, it's 5 o'clock and I never saw one like it! Hahaha. 😂 #LunaPlays");
  expect(writeCaptions([], highlight, 'Luna')).toBeNull();
});

test('a caption in a language without blanks has none', () => {
  // The three single "は" are one laugh: the detailed caption joins them, the short one keeps only
  // the emoji.
  const words = ['すごい', '一撃', 'だ。', 'は', 'は', 'は'].map((w, place) => ({
    w,
    s: 30 + place / 2,
    e: 30.5 + place / 2,
  }));
  const written = writeCaptions(words, { time: 30, level: 'likely', start: 18, end: 45 }, '');
  expect(written?.short?.[0]).toBe('すごい一撃だ 😂');
  expect(written?.detailed?.[0]).toBe('すごい一撃だ。ははは 😂');
});
