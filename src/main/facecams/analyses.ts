import { createHash } from 'node:crypto';
import { stat } from 'node:fs/promises';
import type { FacecamAnalysis } from '../../shared/facecams/answer.ts';
import { isRecord } from '../../shared/repair.ts';
import { readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { inUserData } from '../core/user-data.ts';
import { askFacecamProcess, startFacecamProcess } from './analysis-process.ts';
import { analysisQueue, type Turn } from './analysis-queue.ts';
import type { AnalysisConfig } from './process/rules/analysis-config.ts';

/** Counts up when the analysis finds other cams than before. */
const FACECAM_ANALYSIS_VERSION = 5;

interface AnalysisOptions {
  /** The Editor waits for it. */
  readonly editor?: boolean;
  readonly turn?: () => Turn;
  /** Called as soon as the analysis is known, before it is stored. */
  readonly answered?: (analysis: FacecamAnalysis) => void;
}

/** By the file that keeps each. */
const inFlight = new Map<string, Promise<FacecamAnalysis>>();
const wantedByEditor = new Set<string>();

/** The file that keeps what was found in a video as it is now; undefined when there is no such video. */
export async function analysisCachePath(video: string, cfg: object): Promise<string | undefined> {
  const file = await stat(video).catch(() => undefined);
  if (!file) return undefined;
  const key = JSON.stringify([FACECAM_ANALYSIS_VERSION, video, file.size, file.mtimeMs, cfg]);
  return inUserData('facecam', 'analyses', `${createHash('sha1').update(key).digest('hex')}.json`);
}

/** The cams of a video. Each is analysed once for the same settings, whoever asks and how often. */
export async function analyseFacecams(
  video: string,
  duration: number,
  cfg: Partial<AnalysisConfig>,
  options: AnalysisOptions = {},
): Promise<FacecamAnalysis> {
  const path = await analysisCachePath(video, cfg);
  if (path === undefined) throw new Error("the video can't be read");
  if (options.editor) wantedByEditor.add(path);
  const known = inFlight.get(path);
  if (known) return known;
  let analysis = await readAnalysis(path);
  // Somebody else may have begun while the file was read.
  const meanwhile = inFlight.get(path);
  if (meanwhile) return meanwhile;
  if (analysis) {
    wantedByEditor.delete(path);
    options.answered?.(analysis);
    return analysis;
  }
  const turn = () => (wantedByEditor.has(path) ? 'editor' : (options.turn?.() ?? 'new'));
  const running = analysisQueue.run(turn, async () => {
    analysis = await askForAnalysis(video, duration, cfg);
    options.answered?.(analysis);
    return analysis;
  });
  inFlight.set(path, running);
  running
    .then((found) => writeJsonFile(path, found))
    .catch((error) => {
      if (analysis) console.warn("[facecam] couldn't keep the analysis:", error);
    })
    .finally(() => {
      inFlight.delete(path);
      wantedByEditor.delete(path);
    });
  return running;
}

async function readAnalysis(path: string): Promise<FacecamAnalysis | undefined> {
  const stored = await readJsonFile(path).catch(() => undefined);
  return isRecord(stored) && Array.isArray(stored.stretches) ? (stored as unknown as FacecamAnalysis) : undefined;
}

async function askForAnalysis(video: string, duration: number, cfg: Partial<AnalysisConfig>) {
  await startFacecamProcess();
  const answer = await askFacecamProcess('analyse', { video, duration, cfg });
  if (!answer.ok) throw new Error(answer.error);
  return answer.analysis;
}
