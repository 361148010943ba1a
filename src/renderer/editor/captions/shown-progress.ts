import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';

/** What is known of captions that are being made. */
export interface ProgressReport {
  readonly progress: CaptionProgress | null;
  readonly busy: boolean;
  /** It ended with an error or a note. */
  readonly failed: boolean;
}

interface ShownProgress {
  readonly last: ProgressReport;
  readonly shown: CaptionProgress | null;
  /** It has just ended well, which shows for a moment. */
  readonly isDone: boolean;
}

export const NOTHING_SHOWN: ShownProgress = {
  last: { progress: null, busy: false, failed: false },
  shown: null,
  isDone: false,
};

/** The bar never falls back while it is busy, and is full only at the end. */
export function showReport(before: ShownProgress, report: ProgressReport, done: string): ShownProgress {
  const { last } = before;
  const { progress, busy, failed } = report;
  if (progress === last.progress && busy === last.busy && failed === last.failed) return before;
  const previous = busy && !last.busy ? null : before.shown;
  const shown = progress
    ? { ...progress, percent: Math.max(previous?.percent ?? 0, Math.min(99, progress.percent)) }
    : previous;
  if (busy) return { last: report, shown, isDone: false };
  const isDone = last.busy && !failed && shown !== null;
  return { last: report, shown: isDone ? { stage: 'finishing', percent: 100, label: done } : null, isDone };
}
