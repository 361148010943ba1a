import { type FailureReason, failureReason } from '../../../shared/words/failure.ts';
import { trackUsageOnce } from '../../reports/track-usage.ts';
import { runTool } from '../../tools/run-tool.ts';
import { isOurOwn, speechDetectorPath } from '../../tools/tool-paths.ts';
import { ensureSpeechDetector, speechDetectorModel } from '../models/speech-detector-model.ts';
import type { SoundSpan } from '../words/spans.ts';

const LIMIT_MS = 60_000;
/** Hours of speech have thousands of lines, and the first one tells whether they can be read. */
const MOST_OUTPUT = 4_000_000;

interface Problem {
  readonly reason: 'no-tool' | 'no-model' | 'failed' | 'unreadable';
  readonly failure?: FailureReason;
}

/** Where somebody speaks in a WAV file; null when that could not be found out: captions do without it. */
export async function detectSpeech(wavPath: string, signal: AbortSignal): Promise<SoundSpan[] | null> {
  const found = await runDetector(wavPath, signal).catch(
    (error): Problem => ({ reason: 'failed', failure: failureReason(error) }),
  );
  if (signal.aborted) return null;
  if (Array.isArray(found)) return found;
  trackUsageOnce(`speech-detector-${found.reason}`, 'captions_without_speech_detector', { ...found });
  return null;
}

async function runDetector(wavPath: string, signal: AbortSignal): Promise<SoundSpan[] | Problem> {
  const program = speechDetectorPath();
  if (!program) return { reason: 'no-tool' };
  // Our own program has its model with it.
  const failure = isOurOwn(program) ? null : await ensureSpeechDetector();
  if (failure) return { reason: 'no-model', failure };
  const args = ['-f', wavPath, '-vm', speechDetectorModel(), '-t', '2', '-np'];
  const { code, stdout, stderr } = await runTool(program, args, {
    timeoutMs: LIMIT_MS,
    signal,
    maxOutput: MOST_OUTPUT,
  });
  if (code === 0) return readSpeechSegments(stdout) ?? { reason: 'unreadable' };
  if (!signal.aborted) console.warn('[captions] speech detector failed:', stderr);
  return { reason: 'failed', failure: failureReason(stderr) };
}

/** Its times are in hundredths of a second, with decimals. */
export function readSpeechSegments(output: string): SoundSpan[] | null {
  if (!/Detected \d+ speech segments/.test(output)) return null;
  const spans = output.matchAll(/Speech segment \d+: start = ([\d.]+), end = ([\d.]+)/g);
  return [...spans].map(([, start, end]) => ({ start: Number(start) / 100, end: Number(end) / 100 }));
}
