import { join } from 'node:path';
import { z } from 'zod';
import { writeJsonFile } from '../../src/main/core/json-file.ts';
import { HIGHLIGHT_LEVELS, type Highlight } from '../../src/shared/highlights/highlight.ts';
import { LOUD_PER_SECOND, PART_SECONDS } from '../../src/shared/highlights/limits.ts';
import type { FoundHighlight, HighlightList, SendOrder } from '../../src/shared/highlights/service-answers.ts';
import { type PartRecord, PartSchema, type PartWord } from '../../src/shared/highlights/service-requests.ts';
import type { HighlightsKey } from '../../src/shared/links/vod-ids.ts';
import { readStored } from '../stored.ts';
import { findMoments, type HeardVod, withLaterMoments } from './find-moments.ts';

const FoundSchema = z.object({
  time: z.number(),
  level: z.enum(HIGHLIGHT_LEVELS),
  start: z.number(),
  end: z.number(),
  score: z.number(),
}) satisfies z.ZodType<FoundHighlight>;

const VodSchema = z.object({
  channel: z.string(),
  /** How much of each part is here, in seconds of the VOD. */
  parts: z.record(z.string(), z.number()),
  /** What is being prepared, and whose computer does. */
  wanted: z.object({ seconds: z.number(), growing: z.boolean(), by: z.string() }).nullable(),
  result: z.object({ highlights: z.array(FoundSchema), seconds: z.number(), growing: z.boolean() }).nullable(),
});
type KeptVod = z.infer<typeof VodSchema>;

/** A computer that wasn't heard of for so long has given up. */
const SILENT_MS = 120_000;

/** What was sent of VODs and found in them, in a folder for each. */
export function keptVods(folder: string) {
  /** When the computer that prepares a VOD last asked, in this run. */
  const heardAt = new Map<HighlightsKey, number>();
  const fileOf = (key: HighlightsKey, name: string) => join(folder, key.replace(':', '-'), `${name}.json`);

  const read = async (key: HighlightsKey): Promise<KeptVod | null> =>
    (await readStored(fileOf(key, 'vod'), VodSchema)) ?? null;

  const partNames = ({ parts }: KeptVod) =>
    Object.keys(parts)
      .map(Number)
      .sort((one, other) => one - other);
  const readPart = (key: HighlightsKey, part: number) => readStored(fileOf(key, `part-${part}`), PartSchema);

  async function readParts(key: HighlightsKey, vod: KeptVod): Promise<Map<number, PartRecord>> {
    const records = new Map<number, PartRecord>();
    for (const part of partNames(vod)) {
      const record = await readPart(key, part);
      if (record) records.set(part, record);
    }
    return records;
  }

  /** With the last part that was missing, the highlights are found. */
  async function keep(key: HighlightsKey, vod: KeptVod): Promise<KeptVod> {
    let kept = vod;
    if (vod.wanted && missingParts(vod).length === 0) {
      const records = await readParts(key, vod);
      // A damaged part is missing too, and is sent again.
      const whole = Object.entries(vod.parts).filter(([part]) => records.has(Number(part)));
      kept = { ...vod, parts: Object.fromEntries(whole) };
      if (missingParts(kept).length === 0) {
        const { seconds, growing } = vod.wanted;
        const found = await findMoments(heardIn(records));
        const highlights = vod.result ? withLaterMoments(vod.result, found) : found;
        kept = { ...kept, wanted: null, result: { highlights, seconds, growing } };
      }
    }
    await writeJsonFile(fileOf(key, 'vod'), kept);
    return kept;
  }

  return {
    read,
    keep,
    isSilent: (key: HighlightsKey) => Date.now() - (heardAt.get(key) ?? 0) > SILENT_MS,
    noteHeard: (key: HighlightsKey) => void heardAt.set(key, Date.now()),

    /** What was said in a highlight, and a little around it. */
    async wordsIn(key: HighlightsKey, vod: KeptVod, { start, end }: Pick<Highlight, 'start' | 'end'>) {
      const touched = partNames(vod).filter((part) => (part + 1) * PART_SECONDS > start && part * PART_SECONDS < end);
      const parts = await Promise.all(touched.map((part) => readPart(key, part)));
      return parts.flatMap((part) => part?.words ?? []);
    },

    async addPart(key: HighlightsKey, vod: KeptVod, part: number, record: PartRecord) {
      await writeJsonFile(fileOf(key, `part-${part}`), { ...record, frames: [] });
      const covers = record.last && vod.wanted ? vod.wanted.seconds : (part + 1) * PART_SECONDS;
      await keep(key, { ...vod, parts: { ...vod.parts, [part]: covers } });
    },
  };
}

function heardIn(records: ReadonlyMap<number, PartRecord>): HeardVod {
  const loud: (number | null)[] = [];
  const words: PartWord[] = [];
  for (const [part, record] of records) {
    while (loud.length < part * PART_SECONDS * LOUD_PER_SECOND) loud.push(null);
    for (const level of record.loud) loud.push(level);
    for (const word of record.words) words.push(word);
  }
  return { loud, words };
}

/** A last part that was sent stands for the rest of the VOD, whose sound may be shorter than its site says. */
function missingParts({ parts, wanted }: Pick<KeptVod, 'parts' | 'wanted'>): number[] {
  if (!wanted) return [];
  const { seconds } = wanted;
  const isWhole = (part: number) => (parts[part] ?? 0) >= Math.min((part + 1) * PART_SECONDS, seconds);
  const missing: number[] = [];
  for (let part = 0; part * PART_SECONDS < seconds && (parts[part - 1] ?? 0) < seconds; part += 1) {
    if (!isWhole(part)) missing.push(part);
  }
  return missing;
}

/** What the computer that prepares the VOD is to send: whatever was broadcast since can wait. */
export const orderFor = (vod: KeptVod): SendOrder => ({
  parts: missingParts(vod),
  pictures: [],
  ...(vod.wanted && { until: vod.wanted.seconds }),
});

export const listOf = ({ highlights, seconds, growing }: NonNullable<KeptVod['result']>): HighlightList => ({
  highlights,
  seconds,
  ...(growing && { growing }),
});
