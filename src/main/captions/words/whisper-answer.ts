import { z } from 'zod';
import { tokensOnText } from './tokens-on-text.ts';

/** A part of a word, with the white space before it where a new word begins. */
export interface HeardToken {
  readonly word: string;
  readonly start: number;
  readonly end: number;
  /** When it was heard by the model's own attention, in seconds: closer than start and end. */
  readonly alignedAt?: number;
  /** A new word begins where no blank tells it. */
  readonly begins?: true;
}

/** What whisper-server heard in one go. Times are in seconds of the sound that it got. */
export interface HeardLine {
  readonly text: string;
  readonly start?: number;
  readonly end?: number;
  readonly words: readonly HeardToken[];
  /** Part of a line that the model repeated without end: nobody said it. */
  readonly looped?: true;
}

const Time = z.number().optional().catch(undefined);
const TokenSchema = z.object({ word: z.string(), start: z.number(), end: z.number(), t_dtw: Time });
const LineSchema = z.object({
  text: z.string().catch(''),
  start: Time,
  end: Time,
  words: z.array(z.unknown()).catch([]),
});
const AnswerSchema = z.object({ segments: z.array(z.unknown()).catch([]) });

/** Passes over whatever of an answer is missing or no number; fails for what is no answer at all. */
export function readAnswer(json: unknown): HeardLine[] {
  return soundOf(LineSchema, AnswerSchema.parse(json).segments).map(({ text, start, end, words }) => ({
    text,
    ...(start !== undefined && end !== undefined && { start, end }),
    words: tokensOnText(
      text,
      soundOf(TokenSchema, words).map(({ t_dtw: aligned = -1, ...token }) =>
        aligned < 0 ? token : { ...token, alignedAt: aligned / 100 },
      ),
    ),
  }));
}

function soundOf<Value>(schema: z.ZodType<Value>, entries: readonly unknown[]): Value[] {
  return entries.flatMap((entry) => schema.safeParse(entry).data ?? []);
}
