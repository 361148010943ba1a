import { parseProgress } from '../../shared/render/ffmpeg-output.ts';

/** How far an encode is. */
export interface EncodeProgress {
  progress: number;
  fps: number | null;
  remaining: number | null;
}

/** Which part of the whole encode a run of FFmpeg makes. */
export interface RunShare {
  seconds: number;
  /** The share that was done before it. */
  base: number;
  share: number;
}

/** Nothing is said of the time left before there is something to go by. */
export function secondsRemaining(progress: number, elapsedMs: number): number | null {
  if (progress <= 0.01 || elapsedMs < 500) return null;
  return Math.max(0, ((elapsedMs / progress) * (1 - progress)) / 1000);
}

interface Listener {
  /** FFmpeg got further in its output. */
  onMoved: () => void;
  onProgress: (progress: number) => void;
}

/** Reads the reports that FFmpeg writes to its standard output, each once it is complete. */
export function progressReader(run: RunShare, { onMoved, onProgress }: Listener): (text: string) => void {
  let text = '';
  let reached = 0;
  return (more) => {
    text += more;
    const report = text.lastIndexOf('progress=');
    const end = report < 0 ? -1 : text.indexOf('\n', report);
    if (end < 0) return;
    const { outTime } = parseProgress(text.slice(0, end));
    text = text.slice(end + 1);
    if (outTime === undefined) return;
    if (outTime > reached) onMoved();
    reached = Math.max(reached, outTime);
    if (run.seconds <= 0 || run.share <= 0) return;
    onProgress(run.base + run.share * Math.min(1, outTime / run.seconds));
  };
}
