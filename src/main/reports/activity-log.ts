import { redactPaths } from '../../shared/redact-paths.ts';
import { describeError, plainText } from './describe-error.ts';

const LINES_MAX = 100;

/** The last warnings and failures of this run. It travels with support reports, and is never written to disk. */
let lines: readonly string[] = [];

/** A new list after every line, so that whoever holds one sees whether something was added. */
export const activityLog = () => lines;

export function logActivity(text: string) {
  lines = [...lines, `${new Date().toISOString()} ${text}`].slice(-LINES_MAX);
}

/** From now on warnings and errors are kept too, besides being written where they always were. */
export function keepWarnings(output: Pick<Console, 'warn' | 'error'> = console) {
  for (const kind of ['warn', 'error'] as const) {
    const write = output[kind].bind(output);
    output[kind] = (...values: unknown[]) => {
      logActivity(`${kind}: ${values.map(formatLogArgument).join(' ')}`);
      write(...values);
    };
  }
}

const formatLogArgument = (value: unknown) =>
  value instanceof Error ? describeError(value) : redactPaths(plainText(value));
