import { plainText, withoutFiles } from './describe-error.ts';

/** What a usage event tells besides its name: no free text and no names of files. */
export type UsageProps = Record<string, string | number | boolean | null>;
export type TrackUsage = (name: string, props: UsageProps) => void;

/** A word that comes from outside, as events may carry it. */
export const eventToken = (word: string) => (/^[a-z][a-z0-9_-]{0,39}$/i.test(word) ? word.toLowerCase() : 'other');

const LONGEST_TEXT = 200;

/** What events tell of a failure. */
export function errorFields(error: unknown): UsageProps {
  const { code, message } = Object(error) as { code?: unknown; message?: unknown };
  const [line = ''] = plainText(message ?? error)
    .trim()
    .split(/\r?\n/, 1);
  const text = withoutFiles(line, error).slice(0, LONGEST_TEXT);
  return {
    ...(typeof code === 'string' && code ? { errorCode: eventToken(code) } : {}),
    ...(text ? { errorText: text } : {}),
  };
}
