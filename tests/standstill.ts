import { chromium } from 'playwright-core';
import { tell } from './strovia.ts';

/** On a quiet machine hardly a step takes so long. */
const LONG_MS = 30_000;

let place: string | undefined;
let waiting: NodeJS.Timeout | undefined;

/** Notes how far the tests have come, or their end. A standstill is told: it may fail only after minutes, or never end. */
export function comeTo(next?: string) {
  if (next === place) return;
  place = next;
  clearTimeout(waiting);
  if (next) waiting = setTimeout(() => tell('No further for half a minute:', next), LONG_MS);
}

interface Step {
  readonly apiName: string;
  readonly frames: readonly { readonly file: string; readonly line: number }[];
}
/** Playwright's own test runner hears of each step like this. */
interface Driver {
  readonly _instrumentation: { addListener(listener: { onApiCallBegin(step: Step): void }): void };
}
(chromium as unknown as Driver)._instrumentation.addListener({
  onApiCallBegin: ({ apiName, frames }) => {
    const lines = frames.filter(({ file }) => file.endsWith('.test.ts')).map(({ file, line }) => `${file}:${line}`);
    if (lines.length > 0) comeTo([apiName, ...lines].join('\n'));
  },
});
