import { basename } from 'node:path';
import { redactPaths } from '../../../shared/redact-paths.ts';
import { ToolMissingError } from '../../tools/run-tool.ts';

const LONGEST = 400;

/** What the log tells of a failure, in one line and without the names of files. */
export function errorText(error: unknown): string {
  let text = error instanceof Error ? error.message || error.name : String(error);
  // What is missing is worth knowing, wherever it should have been.
  if (error instanceof ToolMissingError) text = text.replace(error.command, basename(error.command));
  const line = text
    .split(/\r?\n/)
    .map((each) => redactPaths(each.trim()))
    .filter(Boolean)
    .join(' | ');
  return line.length > LONGEST ? `${line.slice(0, 150)} … ${line.slice(-240)}` : line;
}
