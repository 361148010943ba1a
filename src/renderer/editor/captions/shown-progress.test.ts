import { expect, test } from 'vitest';
import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';
import { translator } from '../../../shared/words/translator.ts';
import { NOTHING_SHOWN, type ProgressReport, showReport } from './shown-progress.ts';
import { timeLeft } from './time-left.ts';

const at = (percent: number): CaptionProgress => ({ stage: 'transcribing', percent, label: 'Transcribing…' });

/** What the bar shows after each report; with `failed`, the last try ended without captions. */
function shownAfter(...reports: (number | 'end' | 'failed')[]) {
  let display = NOTHING_SHOWN;
  return reports.map((report) => {
    const next: ProgressReport =
      typeof report === 'number'
        ? { progress: at(report), busy: true, failed: false }
        : { progress: null, busy: false, failed: report === 'failed' };
    display = showReport(display, next, 'Done');
    return display.shown && `${display.shown.label} ${display.shown.percent}`;
  });
}

test('the bar never falls back and is full only at a good end, and the next one starts anew', () => {
  expect(shownAfter(30, 25, 40, 100, 'end', 10, 'failed')).toEqual([
    'Transcribing… 30',
    'Transcribing… 30',
    'Transcribing… 40',
    'Transcribing… 99',
    'Done 100',
    'Transcribing… 10',
    null,
  ]);
});

test.each([
  [7, ['About 10 sec left']],
  [61, ['About 2 min left', 'Finish around 3:05 PM']],
  [5400, ['About 1.5 hr left', 'Finish around 3:05 PM']],
  [0, []],
  [Number.NaN, []],
])('%s seconds left', (remainingSeconds, texts) => {
  const estimatedFinishAt = new Date(2027, 0, 1, 15, 5).getTime();
  const shown = timeLeft(translator('en'), { ...at(50), remainingSeconds, estimatedFinishAt });
  expect(shown.map((text) => text.replace('\u202f', ' '))).toEqual(texts);
});
