import { z } from 'zod';
import type { CaptionWord } from '../../../shared/project/caption.ts';

/** A line of subtitles, which is timed as a whole. In seconds of the video. */
export interface SubtitleLine {
  readonly start: number;
  readonly end: number;
  readonly words: readonly string[];
}

const Milliseconds = z.number().catch(0);
const EventSchema = z.object({
  tStartMs: Milliseconds,
  dDurationMs: Milliseconds,
  segs: z
    .array(
      z.object({ utf8: z.string().catch(''), tOffsetMs: z.number().optional().catch(undefined) }).catch({ utf8: '' }),
    )
    .catch([]),
});
const TrackSchema = z.object({
  events: z.array(EventSchema.catch({ tStartMs: 0, dDurationMs: 0, segs: [] })).catch([]),
});
type Event = z.infer<typeof EventSchema>;

const eventsOf = (track: unknown) =>
  TrackSchema.parse(track).events.map((event) => {
    const start = event.tStartMs / 1000;
    return { ...event, start, end: start + event.dDurationMs / 1000 };
  });

const byStart = (one: { start: number }, other: { start: number }) => one.start - other.start;

/** The longest and the least that a word is shown, in seconds. */
const LONGEST_WORD = 1.5;
const SHORTEST_WORD = 0.05;

/** No word lasts too long, or into the next one. */
export const capped = (words: readonly CaptionWord[]): CaptionWord[] =>
  words.map(({ text, start, end }, place) => {
    const latest = Math.min(end, start + LONGEST_WORD, words[place + 1]?.start ?? Infinity);
    return { text, start, end: Math.max(latest, start + SHORTEST_WORD) };
  });

/** What YouTube heard, in order. */
export function autoCaptionWords(track: unknown): CaptionWord[] {
  const words = eventsOf(track).flatMap((event) => {
    const heard = event.segs.flatMap((segment, place) => {
      const start = event.start + (segment.tOffsetMs ?? 0) / 1000;
      const next = event.segs.slice(place + 1).find(({ tOffsetMs }) => tOffsetMs !== undefined)?.tOffsetMs;
      const end = next === undefined ? event.end : event.start + next / 1000;
      const words = spread(spokenPieces(segment.utf8), start, end);
      return words.map((word) => ({ ...word, end: Math.max(event.end, word.start) }));
    });
    // Its captions say so for music that nobody sings to.
    return heard.every(({ text }) => /^heat[.!]?$/i.test(text)) ? [] : heard;
  });
  return capped(words.toSorted(byStart));
}

function spokenPieces(text: string): string[] {
  const pieces = text.replace(/\[\s*_+\s*\]/g, '****').split(/\s+/);
  return pieces
    .map((piece) => piece.replace(/^>{2,}/, ''))
    .filter((piece) => piece && !/^(\[.*\]|\(.*\))$/.test(piece));
}

/** The words share the time by their characters. */
function spread(pieces: readonly string[], start: number, end: number) {
  const all = pieces.join('').length;
  let before = 0;
  return pieces.map((text) => {
    const at = start + Math.max(0, end - start) * (before / all);
    before += text.length;
    return { text, start: at };
  });
}

const SPEAKER = /^\s*-*\s*\p{Lu}[\p{Lu}\d.'’ -]*?(?<=[\p{Lu}\d.]):(?=\s|$)/u;

/** The lines that somebody wrote, in order, without sounds and speakers' names. */
export function subtitleLines(track: unknown): SubtitleLine[] {
  const lines = eventsOf(track).map(({ start, end, segs }) => ({ start, end, words: writtenWords(segs) }));
  return lines.filter(({ words }) => words.length > 0).toSorted(byStart);
}

function writtenWords(segments: Event['segs']): string[] {
  const text = segments.map(({ utf8 }) => utf8).join('');
  const pieces = text.replace(/\[[^\]]*\]|\([^)]*\)|[♪♫♬♩]/g, ' ').split(/[\r\n]+|>{2,}/);
  const words = pieces.flatMap((piece) => piece.replace(SPEAKER, '').split(/\s+/));
  return words.filter((word) => /[\p{L}\p{N}]/u.test(word));
}
