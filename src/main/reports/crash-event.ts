import { randomUUID } from 'node:crypto';
import { buildSettings } from '../build-settings.ts';
import { plainText, withoutFiles } from './describe-error.ts';
import { readInstallId } from './install-id.ts';

/** An event in the form that the crash-report service takes. */
export interface CrashEvent {
  /** 32 hexadecimal digits. */
  readonly event_id: string;
  readonly [field: string]: unknown;
}

/** Which half of the application an event tells of. */
export type CrashedHalf = 'node' | 'javascript';

const CAUSES_MAX = 5;

export function crashEvent(half: CrashedHalf, fields: Readonly<Record<string, unknown>>): CrashEvent {
  return {
    event_id: randomUUID().replaceAll('-', ''),
    timestamp: Date.now() / 1000,
    platform: half,
    level: 'error',
    release: `strovia@${buildSettings.version}+${buildSettings.commit}`,
    user: { id: readInstallId() },
    ...fields,
  };
}

/** An error and what caused it, the first cause first. */
export function exceptionOf(error: unknown) {
  const chain: unknown[] = [];
  for (let cause = error; cause !== undefined && chain.length < CAUSES_MAX; cause = (cause as Error)?.cause) {
    chain.unshift(cause);
  }
  return { values: chain.map(describedException) };
}

function describedException(error: unknown) {
  if (!(error instanceof Error)) return { type: 'Error', value: withoutFiles(plainText(error), error) };
  const frames = framesOf(error.stack ?? '');
  return {
    type: error.name,
    value: withoutFiles(plainText(error.message), error),
    ...(frames.length > 0 ? { stacktrace: { frames } } : {}),
  };
}

/** Of the files only their names: their folders are the user's. */
const framesOf = (stack: string) =>
  [...stack.matchAll(/^\s+at (?:(.+) \()?(.+):(\d+):(\d+)\)?$/gm)]
    .map(([, name = '?', file = '', line, column]) => ({
      function: name,
      filename: file.startsWith('node:') ? file : `app:///${file.split(/[\\/]/).at(-1)}`,
      lineno: Number(line),
      colno: Number(column),
      in_app: !file.startsWith('node:'),
    }))
    .reverse();
