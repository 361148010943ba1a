import { setImmediate as breathe } from 'node:timers/promises';
import type { HighlightLevel } from '../../src/shared/highlights/highlight.ts';
import { LOUD_PER_SECOND as PER_SECOND } from '../../src/shared/highlights/limits.ts';
import type { FoundHighlight } from '../../src/shared/highlights/service-answers.ts';
import type { PartWord } from '../../src/shared/highlights/service-requests.ts';
import { isLaugh, withWholeLaughs } from './laughter.ts';

/** What is heard in a VOD, from its beginning on. */
export interface HeardVod {
  /** In decibels, each for half a second; null where it isn't known. */
  readonly loud: readonly (number | null)[];
  readonly words: readonly PartWord[];
}

const SILENCE = -60;
/** The sound of so many seconds counts as one. */
const LEVEL_SECONDS = 4;
/** What is usual is judged by so many seconds before and after a minute. */
const AROUND_SECONDS = 300;
const LEAST_SPREAD = 3;

const EXCITED = /[!！]|^(clips?|wow|whoa|omg|insane|unbelievable)\b/i;
const WORD_SCORE = 0.7;
const WORD_SECONDS = 5;
const WORDS_MOST = 3;

const LEAST_PEAK = 3;
const LEVELS: readonly [score: number, level: HighlightLevel][] = [
  [5, 'very-likely'],
  [3.5, 'likely'],
  [LEAST_PEAK, 'maybe'],
];
const REACH_SECONDS = 40;
const LEAD_IN = 8;
const LEAD_OUT = 5;
const LEAST_SECONDS = 15;
/** A peak so near to a moment belongs to it. */
const APART_SECONDS = 15;
const MOST_IN_HOUR = 12;

/** The places where a VOD is louder than around them, or where people shout and laugh, in their order. */
export async function findMoments({ loud, words }: HeardVod): Promise<FoundHighlight[]> {
  const scores = await loudnessScores(levelsOf(loud));
  addWords(scores, words);
  const seconds = loud.length / PER_SECOND;
  const peaks = [...scores.keys()]
    .filter((place) => (scores[place] ?? 0) >= LEAST_PEAK)
    .sort((one, other) => (scores[other] ?? 0) - (scores[one] ?? 0) || one - other);
  const moments: FoundHighlight[] = [];
  const hasRoom = roomInHours([]);
  for (const peak of peaks) {
    const time = peak / PER_SECOND;
    if (moments.some(({ start, end }) => time > start - APART_SECONDS && time < end + APART_SECONDS)) continue;
    if (!hasRoom(time)) continue;
    const score = scores[peak] ?? 0;
    const level = LEVELS.find(([least]) => score >= least)?.[1] ?? 'maybe';
    moments.push({ time, level, score: Math.round(score * 100) / 100, ...spanAround(scores, peak, seconds) });
  }
  return moments.sort((one, other) => one.time - other.time);
}

/** A list that users have seen keeps its moments in their places, however much of the VOD comes after them. */
export function withLaterMoments(
  { highlights, seconds }: { readonly highlights: readonly FoundHighlight[]; readonly seconds: number },
  found: readonly FoundHighlight[],
): FoundHighlight[] {
  const from = Math.max(seconds, (highlights.at(-1)?.end ?? 0) + APART_SECONDS);
  const hasRoom = roomInHours(highlights);
  const later = found
    .filter(({ time }) => time >= from)
    .sort((one, other) => other.score - one.score)
    .filter(({ time }) => hasRoom(time));
  return [...highlights, ...later.sort((one, other) => one.time - other.time)];
}

/** Takes one moment after the other, as long as their hours have room beside those that are there. */
function roomInHours(moments: readonly FoundHighlight[]): (time: number) => boolean {
  const inHour = new Map<number, number>();
  const take = (time: number) => {
    const hour = Math.floor(time / 3600);
    const count = (inHour.get(hour) ?? 0) + 1;
    inHour.set(hour, count);
    return count <= MOST_IN_HOUR;
  };
  for (const { time } of moments) take(time);
  return take;
}

/**
 * The mean power of some seconds around each half one. The two loudest count no more than the third: a knock on the
 * microphone can lie across two.
 */
function levelsOf(loud: HeardVod['loud']): Float32Array {
  const window = LEVEL_SECONDS * PER_SECOND;
  const power = Float64Array.from(loud, (level) => 10 ** ((level ?? -120) / 10));
  return Float32Array.from(power, (_, place) => {
    let [first, second, third, others] = [0, 0, 0, 0];
    for (let near = place - window / 2 + 1; near <= place + window / 2; near += 1) {
      const each = power[near] ?? 0;
      others += Math.min(each, third);
      if (each > first) [first, second, third] = [each, first, second];
      else if (each > second) [second, third] = [each, second];
      else if (each > third) third = each;
    }
    return 10 * Math.log10(Math.max(1e-12, (others + 3 * third) / window));
  });
}

/** How far each level lies above what is usual there, in spreads. */
async function loudnessScores(levels: Float32Array): Promise<Float32Array> {
  const scores = new Float32Array(levels.length);
  const minute = 60 * PER_SECOND;
  const around = AROUND_SECONDS * PER_SECOND;
  for (let from = 0; from < levels.length; from += minute) {
    // Hours take a while, and others want to be answered meanwhile.
    if (from % (15 * minute) === 0) await breathe();
    const near = levels.subarray(Math.max(0, from - around), from + minute + around).filter((level) => level > SILENCE);
    const usual = median(near);
    const spread = Math.max(LEAST_SPREAD, 1.5 * median(near.map((level) => Math.abs(level - usual))));
    for (let place = from; place < Math.min(levels.length, from + minute); place += 1) {
      const level = levels[place] ?? SILENCE;
      scores[place] = level > SILENCE ? Math.max(0, (level - usual) / spread) : 0;
    }
  }
  return scores;
}

const median = (values: Float32Array) => values.slice().sort()[values.length >> 1] ?? 0;

function addWords(scores: Float32Array, words: readonly PartWord[]) {
  const extra = new Float32Array(scores.length);
  for (const { w, s } of withWholeLaughs(words)) {
    if (!EXCITED.test(w.trim()) && !isLaugh(w)) continue;
    const first = Math.max(0, Math.round((s - WORD_SECONDS / 2) * PER_SECOND));
    for (let place = first; place < first + WORD_SECONDS * PER_SECOND && place < extra.length; place += 1) {
      extra[place] = Math.min(WORDS_MOST, (extra[place] ?? 0) + WORD_SCORE);
    }
  }
  for (const [place, score] of extra.entries()) scores[place] = (scores[place] ?? 0) + score;
}

/** As far as it stays exciting, with some time to get there and to let it sink in. */
function spanAround(scores: Float32Array, peak: number, seconds: number) {
  const least = (scores[peak] ?? 0) / 2;
  const edge = (step: 1 | -1) => {
    let place = peak;
    const last = peak + step * REACH_SECONDS * PER_SECOND;
    while (place !== last && (scores[place + step] ?? 0) > least) place += step;
    return place / PER_SECOND;
  };
  const start = Math.max(0, edge(-1) - LEAD_IN);
  const end = Math.min(seconds, Math.max(edge(1) + LEAD_OUT, start + LEAST_SECONDS));
  return { start: Math.max(0, Math.min(start, end - LEAST_SECONDS)), end };
}
