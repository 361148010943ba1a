/*
 * Checks how the words of an answer are cleaned: parts joined, sounds and made-up lines dropped,
 * times corrected. Lines are written as short strings, run through cleanHeardWords and compared as
 * text with times rounded to milliseconds. The later groups add what a speech detector or the
 * loudness of the sound knows, and the table at the end tests the rules for invented lines by
 * themselves.
 */
import { describe, expect, it } from 'vitest';
import { cleanHeardWords, type SpeechMarks } from './clean-words.ts';
import { isMadeUpLine, isThanksLine } from './invented-lines.ts';
import { speechMask } from './speech-mask.ts';
import { type HeardLine, readAnswer } from './whisper-answer.ts';

/**
 * Null means that there is no knowledge, which differs from an empty list of spans: that one says
 * a detector ran and found no speech.
 */
const NOTHING_KNOWN: SpeechMarks = { mask: null, spans: null };

/** A line whose words last as long as they are given: "everyone 1 1.4, welcome 1.4 2". */
function line(words: string): HeardLine {
  // Entries are split at a comma with a space, so a word can't contain that. A word gets a leading
  // space as the sign that it begins a new one; "~n't 1.3 1.5" becomes "n't" without it and joins
  // the word before.
  const tokens = words.split(', ').map((entry) => {
    const [, word = '', start, end] = /^(.+) ([\d.]+) ([\d.]+)$/.exec(entry) ?? [];
    return { word: word.startsWith('~') ? word.slice(1) : ` ${word}`, start: Number(start), end: Number(end) };
  });
  const text = tokens.map(({ word }) => word).join('');
  return { text, start: tokens[0]?.start ?? 0, end: tokens.at(-1)?.end ?? 0, words: tokens };
}

/** As "everyone 1–1.4 welcome 1.4–2". */
const clean = (lines: readonly HeardLine[], marks: Partial<SpeechMarks> = {}) =>
  cleanHeardWords(lines, 'tiny.en', { ...NOTHING_KNOWN, ...marks })
    .map(({ text, start, end }) => `${text} ${Number(start.toFixed(3))}–${Number(end.toFixed(3))}`)
    .join(' ');

describe('the words of an answer', () => {
  // The two stretched words show which end is trusted. The last word, given as 0.3 to 3.3, keeps
  // its start and becomes 0.3–0.52; one with a word after it, given as 0 to 3, keeps its end and
  // becomes 2.78–3. Both are left with 0.22 seconds.
  it.each([
    [
      'joins the parts of a word, also over the edge of a line',
      [line('do 1 1.3'), line("~n't 1.3 1.5")],
      "don't 1–1.5",
    ],
    ['leaves out sounds', [line('[Music] 0 1, hello 1 1.5, (laughs) 2 3')], 'hello 1–1.5'],
    [
      'leaves out a sound of several words, and keeps what follows a bracket that never closes',
      [line('[applause 0 1, continues] 1 2, hello 2 2.4'), line('[so 3 3.2, what 3.2 3.5')],
      'hello 2–2.4 [so 3–3.2 what 3.2–3.5',
    ],
    ['drops what the models make up', [line("Merci 0 1, d'avoir 1 2, regardé 2 3, cette 3 4, vidéo. 4 5")], ''],
    ['drops a loop that was marked', [{ ...line('again and again 0 3'), looped: true } as const], ''],
    ['keeps the start of a last word that was stretched', [line('was 0 0.3, it 0.3 3.3')], 'was 0–0.3 it 0.3–0.52'],
    ['keeps the end of any other', [line('it 0 3, was 3 3.3')], 'it 2.78–3 was 3–3.3'],
    ['ends a word where the next one begins', [line('one 0 0.6, two 0.4 0.8')], 'one 0–0.4 two 0.4–0.8'],
  ])('%s', (_, lines, words) => {
    expect(clean(lines)).toBe(words);
  });

  it('times words by the alignment, which runs on from line to line', () => {
    // Start and end are the same useless values for each token, so the expected times can only
    // come from t_dtw.
    const token = (word: string, t_dtw: number) => ({ word, start: 0, end: 9, t_dtw });
    const answer = readAnswer({
      segments: [
        { text: ' One two', start: 0, end: 9, words: [token(' One', 105), token(' two', 145), 'junk'] },
        { text: ' three', start: 1.4, end: 9, words: [token(' three', 205), { word: ' four' }] },
        'junk',
      ],
    });
    // Each end is t_dtw in hundredths of a second less 0.05, so 145 gives 1.4, and each later word
    // starts where the one before ends, even across lines. The junk entries and the word without
    // times leave no trace.
    expect(clean(answer)).toBe('One 0.72–1 two 1–1.4 three 1.4–2');
    expect(() => readAnswer('busy')).toThrow();
  });
});

describe('the speech detector', () => {
  const hello = line('Hello 1 1.4, over 1.4 1.6, there 1.6 1.9');
  const thanks = line('Thank 20 20.3, you. 20.3 20.6');

  it('takes back thanks that nobody said, and words outside speech', () => {
    // The span covers all of hello but neither the noise at 9 seconds nor the thanks at 20.
    // Without spans the thanks stay.
    const spans = [{ start: 0.9, end: 2 }];
    expect(clean([hello, line('noise 9 9.5'), thanks], { spans })).toBe('Hello 1–1.4 over 1.4–1.6 there 1.6–1.9');
    expect(clean([hello, thanks])).toContain('Thank');
  });

  it('is not believed when it misses most of the words, except about thanks', () => {
    // Four spoken words lie outside this span, too many for the detector to be right, so they are
    // kept. The pattern ends with the time of "it", which proves that the thanks are gone all the
    // same.
    const spans = [{ start: 0.9, end: 1 }];
    const unheard = line('We 9 9.2, did 9.2 9.5, say 9.5 9.8, it 9.8 10');
    expect(clean([line('Hello 1 1.4'), unheard, thanks], { spans })).toMatch(/^Hello .* it \S+$/);
    expect(clean([hello, thanks], { spans: [] })).toBe('Hello 1–1.4 over 1.4–1.6 there 1.6–1.9');
  });
});

describe('the sound', () => {
  // One sample per millisecond, so a stretch from 1 to 1.5 covers the samples 1000 to 1499.
  const rate = 1000;
  /** Loud where the stretches say, else all but silent. */
  const sound = (seconds: number, ...loud: [number, number][]) =>
    Int16Array.from(
      { length: seconds * rate },
      (_, n) => (loud.some(([from, to]) => n >= from * rate && n < to * rate) ? 9000 : 5) * (n % 2 ? 1 : -1),
    );

  it('moves words off the pauses', () => {
    const mask = speechMask(sound(6, [1, 1.5], [1.6, 2], [4, 4.5]), rate);
    // "early" and "next" begin in silence and are cut to where the sound starts. "lost" lies
    // wholly in the pause from 2 to 4, so it moves back into the loud stretch before it, which
    // "late" then has to share: 1.6–1.66 and 1.66–2.
    const words = [line('early 0.8 1.5, late 1.6 3, lost 2.5 2.9, next 3.8 4.5')];
    expect(clean(words, { mask })).toBe('early 1–1.5 late 1.6–1.66 lost 1.66–2 next 4–4.5');
  });

  it('says nothing when it is too even', () => {
    // Loud from beginning to end leaves no pause to tell apart, and three silent samples are no
    // better. The null is the same value that stands for no mask above.
    expect(speechMask(sound(2, [0, 2]), rate)).toBeNull();
    expect(speechMask(new Int16Array(3), rate)).toBeNull();
  });
});

// The rows marked as said are near misses: they share words with invented lines or thanks, but say
// something of their own, and one such sentence is enough to keep the whole line.
it.each([
  ['Untertitelung des ZDF, 2020', 'invented'],
  ['Untertitel im Auftrag des ZDF für funk, 2017', 'invented'],
  ['Sous-titres réalisés par la communauté d’Amara.org', 'invented'],
  ['字幕由Amara.org社区提供', 'invented'],
  ['Undertekster av Ai-Media', 'invented'],
  ['Teksting av Nicolai Winther', 'invented'],
  ['Субтитры сделал DimaTorzok', 'invented'],
  ['Altyazı M.K.', 'invented'],
  ['¡Suscríbete! ¡Suscríbete al canal!', 'invented'],
  ['Thank you. Thanks for watching!', 'thanks'],
  ['¡Suscríbete! Hoy jugamos.', 'said'],
  ['Turn the subtitles on, the ones by my brother.', 'said'],
  ['Die Untertitel des Films waren gut.', 'said'],
  ['Субтитры сделал мой брат.', 'said'],
  ['Thank you, Mario.', 'said'],
])('%s is %s', (text, kind) => {
  // Invented is asked first, so the row for thanks also proves that isMadeUpLine leaves such a
  // line alone.
  expect(isMadeUpLine(text) ? 'invented' : isThanksLine(text) ? 'thanks' : 'said').toBe(kind);
});
