import { redactPaths } from './redact-paths.ts';

/** What a usage event tells besides its name. */
export type UsageProps = Record<string, string | number | boolean | null>;
export type TrackUsage = (name: string, props: UsageProps) => void;

const LONGEST_TEXT = 200;

/** An error as usage events tell of it: without the names of the user's files. */
export function errorFields(error: unknown): UsageProps {
  const { code, message } = Object(error) as { code?: unknown; message?: unknown };
  const [line = ''] = String(message ?? error).split('\n');
  const text = redactPaths(line.trim()).slice(0, LONGEST_TEXT);
  return {
    ...(typeof code === 'string' ? { errorCode: redactPaths(code).slice(0, LONGEST_TEXT) } : {}),
    ...(text ? { errorText: text } : {}),
  };
}
