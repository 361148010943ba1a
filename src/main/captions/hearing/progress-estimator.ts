/** The model works on half a minute at a time, and tells only when it is through with one. */
const PIECE_SECONDS = 30;

interface Progress {
  /** From 0 to 1. */
  readonly share: number;
  readonly remainingSeconds: number;
}

/** Lets progress glide from one report of the server to the next, without running ahead of it or ever going back. */
export function progressEstimator(clipSeconds: number, expectedSeconds: number, start: number) {
  const piece = Math.min(1, PIECE_SECONDS / Math.max(0.001, clipSeconds));
  let totalMs = Number.isFinite(expectedSeconds) ? Math.max(500, expectedSeconds * 1000) : 1000;
  let confirmed = 0;
  let confirmedAt = start;
  let shown = 0;
  return {
    /** The server is through with so much. */
    report(percent: number, now: number) {
      const share = percent / 100;
      if (!(share > confirmed && share <= 1)) return;
      confirmed = share;
      confirmedAt = Math.max(start, now);
      totalMs = Math.max(500, (confirmedAt - start) / share);
    },
    read(now: number): Progress {
      if (confirmed === 1) return { share: 1, remainingSeconds: 0 };
      const since = Math.max(0, now - confirmedAt);
      const next = Math.min(piece, 1 - confirmed);
      const glide = confirmed + next * (1 - Math.exp(-since / Math.max(100, totalMs * next)));
      shown = Math.max(shown, Math.min(0.999, glide));
      const total = Math.max(totalMs, (since * 1.5) / next);
      return { share: shown, remainingSeconds: Math.max(1, ((1 - confirmed) * total - since) / 1000) };
    },
  };
}

const PROGRESS_LINE = /^whisper_print_progress_callback: progress = *(\d{1,3})%$/;
const LONGEST_LINE = 256;

/** Reads the server's output as it comes, and passes on each percentage that is higher than the last one. */
export function whisperProgress(onPercent: (percent: number) => void) {
  let unfinished = '';
  let last = 0;
  return (text: string) => {
    const lines = (unfinished + text).split(/\r?\n/);
    unfinished = (lines.pop() ?? '').slice(-LONGEST_LINE);
    for (const line of lines) {
      const percent = Number(PROGRESS_LINE.exec(line)?.[1] ?? 0);
      // Sounds without speech end at more than all.
      if (percent <= last || percent > 100) continue;
      last = percent;
      onPercent(percent);
    }
  };
}
