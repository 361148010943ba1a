/** Reads what FFmpeg prints. */

interface FfmpegProgress {
  /** Seconds written so far. */
  outTime?: number;
  done: boolean;
}

export function parseProgress(text: string): FfmpegProgress {
  const progress: FfmpegProgress = { done: false };
  for (const line of text.split(/\r?\n/)) {
    const [key, ...rest] = line.split('=');
    const value = rest.join('=').trim();
    // Both are in microseconds, whatever the second one's name says.
    if ((key === 'out_time_us' || key === 'out_time_ms') && /^\d+$/.test(value)) progress.outTime = Number(value) / 1e6;
    if (key === 'progress') progress.done = value === 'end';
  }
  return progress;
}

export interface Loudness {
  /** LUFS */
  integrated: number;
  /** dBFS */
  truePeak: number;
}

/** The summaries of all loudness meters, by their names. A meter may print an empty one before its real one. */
export function readLoudness(text: string): Map<string, Loudness> {
  const [, ...parts] = text.split(/\[ebur128@(\w+) @ \w+\](?: \[\w+\])? Summary:/);
  const summaries = new Map<string, Loudness>();
  for (let index = 0; index < parts.length; index += 2) {
    const [name = '', summary = ''] = parts.slice(index, index + 2);
    const integrated = level(summary, /^.*\bI:\s*(\S+)\s+LUFS/m);
    const truePeak = level(summary, /^.*\bPeak:\s*(\S+)\s+dBFS/m) ?? Number.NEGATIVE_INFINITY;
    if (integrated !== undefined) summaries.set(name, { integrated, truePeak });
  }
  return summaries;
}

function level(summary: string, pattern: RegExp): number | undefined {
  const value = pattern.exec(summary)?.[1];
  if (value === '-inf') return Number.NEGATIVE_INFINITY;
  return value !== undefined && Number.isFinite(Number(value)) ? Number(value) : undefined;
}

/** The names in the answer to "-encoders". */
export function listEncoders(text: string): Set<string> {
  return new Set([...text.matchAll(/^ [VAS][A-Z.]{5} +(\w[\w-]*)/gm)].map(([, name = '']) => name));
}

/** The answer to "-version". */
export function ffmpegVersion(text: string): string | undefined {
  return /^ffmpeg version (\S+)/m.exec(text)?.[1];
}
