import { redactPaths } from '../../shared/redact-paths.ts';

const MOST_LINES = 20;
const REPORTED_LINES = 5;
const REPORTED_LENGTH = 200;

/** What FFmpeg said, each line once: the beginning, where failures start, and the last line. */
export function ffmpegLines(text: string): string[] {
  const lines = text
    .split(/[\r\n]+/)
    .map((line) => line.replace(/ @ 0x[0-9a-f]+/gi, '').trim())
    .filter((line) => line !== '' && !/^last message repeated/i.test(line));
  const distinct = [...new Set(lines)];
  return distinct.length <= MOST_LINES ? distinct : [...distinct.slice(0, MOST_LINES - 1), ...distinct.slice(-1)];
}

/** The first that fits counts: what lies behind a failure stands before what follows from it. */
const KINDS = [
  ['disk-full', /no space left on device|not enough space|disk quota exceeded/i],
  ['file-too-large', /file too large/i],
  ['no-permission', /permission denied|operation not permitted|read-only file system|access is denied/i],
  ['missing-file', /no such file or directory/i],
  ['out-of-memory', /cannot allocate memory|out of memory/i],
  ['bad-option', /unrecognized option|option not found|error (setting|parsing) option|unable to parse option/i],
  ['encoder', /unknown encoder|while opening encoder|error initializing (an internal|the encoder)|openencodesession/i],
  ['unreadable-input', /invalid data found|moov atom not found|could not find codec parameters|error opening input/i],
  ['filter', /filter/i],
] as const;

interface FfmpegRun {
  readonly code: number | null;
  readonly stderr: string;
  readonly stalled?: boolean;
}

/** A failed run as usage events tell of it: without the names of the user's files. */
export function ffmpegFailure({ code, stderr, stalled }: FfmpegRun) {
  const kind = KINDS.find(([, words]) => words.test(stderr))?.[0] ?? 'other';
  const lines = ffmpegLines(stderr).map((line) => redactPaths(line).slice(0, REPORTED_LENGTH));
  return {
    ffmpegError: stderr.trim() === '' ? 'none' : kind,
    ...(code === null ? { stopped: stalled ? 'stalled' : 'killed' } : { exitCode: code }),
    ffmpegLines: [...new Set(lines)].slice(0, REPORTED_LINES).join('\n'),
  };
}
