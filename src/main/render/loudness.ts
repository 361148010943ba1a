import { randomUUID } from 'node:crypto';
import { stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { Project } from '../../shared/project/document.ts';
import { projectLength } from '../../shared/project/queries.ts';
import { type Loudness, readLoudness } from '../../shared/render/ffmpeg-output.ts';
import { limiterTrialArgs, mixLoudnessArgs, TRIAL_GAINS } from '../../shared/render/loudness-args.ts';
import type { LoudnessLevel } from '../../shared/render/sound-filters.ts';
import { ensureOwnTemp } from '../tools/own-temp.ts';
import { loudnessGain, refineLoudnessGain } from './loudness-gain.ts';
import { runGraph } from './run-graph.ts';

type Level = LoudnessLevel | null;

const KEPT_MAX = 32;
/** By what was measured, the latest used last. */
const kept = new Map<string, Level>();
const underWay = new Map<string, Promise<Level>>();

/**
 * The gain that an edit's sound needs; null when there is nothing to hear. Renders and the preview share what was
 * measured, and whoever stops waiting leaves the measurement to the others.
 */
export async function measureLoudness(project: Project, signal?: AbortSignal): Promise<Level> {
  const args = mixLoudnessArgs(project);
  if (!args) return null;
  const key = await loudnessKey(args);
  signal?.throwIfAborted();
  const known = kept.get(key);
  if (known !== undefined) {
    keep(key, known);
    return known;
  }
  let level = underWay.get(key);
  if (!level) {
    level = measureGain(project, args)
      .then((found) => keep(key, found))
      .finally(() => underWay.delete(key));
    underWay.set(key, level);
  }
  return signal ? untilStopped(level, signal) : level;
}

function keep(key: string, level: Level): Level {
  kept.delete(key);
  kept.set(key, level);
  const [oldest = ''] = kept.keys();
  if (kept.size > KEPT_MAX) kept.delete(oldest);
  return level;
}

function untilStopped<Value>(work: Promise<Value>, signal: AbortSignal): Promise<Value> {
  return new Promise((resolve, reject) => {
    const stop = () => reject(signal.reason);
    signal.addEventListener('abort', stop, { once: true });
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop));
  });
}

/** The argument list tells the edit's sound, the sizes and times of the files tell theirs. */
async function loudnessKey(args: readonly string[]): Promise<string> {
  const paths = args.filter((_, index) => args[index - 1] === '-i');
  const files = paths.map(async (path) => {
    const facts = await stat(path).catch(() => null);
    return facts ? `${facts.size}:${facts.mtimeMs}` : 'missing';
  });
  return JSON.stringify([args, await Promise.all(files)]);
}

async function measureGain(project: Project, args: readonly string[]): Promise<Level> {
  const mix = (await runMeasure(args, project)).get('mix');
  if (!mix) throw new Error("FFmpeg didn't measure the mix");
  const level = loudnessGain(mix);
  const trialArgs = level?.limited ? limiterTrialArgs(project, level) : undefined;
  if (!level || !trialArgs) return level;
  const measured = await runMeasure(trialArgs, project);
  const trials = TRIAL_GAINS.flatMap((_, index) => measured.get(`try${index}`)?.integrated ?? []);
  if (trials.length < TRIAL_GAINS.length) throw new Error("FFmpeg didn't measure every try");
  return refineLoudnessGain(level, trials);
}

async function runMeasure(args: readonly string[], project: Project): Promise<Map<string, Loudness>> {
  const file = join(await ensureOwnTemp(), `loudness-${randomUUID()}.txt`);
  const timeoutMs = 120_000 + 1000 * projectLength(project);
  const { code, stderr } = await runGraph(args, file, { background: true, timeoutMs });
  const summaries = readLoudness(stderr);
  if (code !== 0 || summaries.size === 0) throw new Error(errorLines(stderr) || "FFmpeg couldn't measure the sound");
  return summaries;
}

/** The lines that FFmpeg marked as errors, without the mark. */
function errorLines(text: string): string {
  const mark = /\[(?:error|fatal)\] ?/;
  const lines = text.split(/\r?\n/).filter((line) => mark.test(line));
  return lines.map((line) => line.replace(mark, '')).join('\n');
}
