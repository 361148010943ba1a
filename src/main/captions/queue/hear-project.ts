import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';
import type { CaptionsAnswer, HeardCaptions } from '../../../shared/captions/captions-answer.ts';
import type { Project } from '../../../shared/project/document.ts';
import { projectLength } from '../../../shared/project/queries.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { trackUsage } from '../../reports/track-usage.ts';
import { transcribeProject } from '../hearing/transcribe-project.ts';
import { captionsOnCard } from '../models/graphics-card.ts';
import { rateHere } from '../models/hearing-speed.ts';
import { recordRate } from '../models/rates.ts';
import { BACKGROUND_CAPTIONS_SECONDS, captionsQueue } from './captions-queue.ts';
import { type HearingJob, OUT_OF_TIME, type Urgency } from './hearing-queue.ts';
import { keepCaptions } from './prepared-captions.ts';

/** Somebody who waits for captions, until the signal says that they do no longer. */
export interface Waiting {
  readonly onProgress: (progress: CaptionProgress) => void;
  readonly left: AbortSignal;
}

interface Hearing {
  readonly project: Project;
  readonly model: TranscriptionModel;
  readonly language: SpokenLanguage;
}

interface ProjectJob {
  readonly job: HearingJob<CaptionsAnswer>;
  readonly waiting: Set<Waiting>;
}
/** By what they hear, so that nobody hears the same at the same time. */
const jobs = new Map<string, ProjectJob>();

/** Puts a project's sound into the queue, or joins the job that hears it already. */
export async function hearProject(
  key: string,
  hearing: Hearing,
  urgency: Urgency,
  waits: Waiting | undefined,
): Promise<CaptionsAnswer | null> {
  if (waits?.left.aborted) return hearProject(key, hearing, 'wanted', undefined);
  const known = jobs.get(key);
  if (known?.job.isGivenUp() && urgency === 'foreground') {
    await known.job.answer;
    return hearProject(key, hearing, urgency, waits);
  }
  const { job, waiting } = known ?? startJob(key, hearing, urgency);
  job.hurry(urgency);
  if (waits) {
    waiting.add(waits);
    waits.left.addEventListener('abort', () => {
      waiting.delete(waits);
      if (waiting.size === 0) job.relax();
    });
  }
  return job.answer;
}

function startJob(key: string, hearing: Hearing, urgency: Urgency): ProjectJob {
  const waiting = new Set<Waiting>();
  const report = (progress: CaptionProgress) => {
    for (const { onProgress } of waiting) onProgress(progress);
  };
  const entry = { job: captionsQueue.add(urgency, (signal) => hear(key, hearing, report, signal)), waiting };
  jobs.set(key, entry);
  const forget = () => jobs.delete(key);
  entry.job.answer.then(forget, forget);
  return entry;
}

async function hear(
  key: string,
  hearing: Hearing,
  onProgress: (progress: CaptionProgress) => void,
  signal: AbortSignal,
) {
  const { project, model, language } = hearing;
  const started = performance.now();
  const clipSeconds = Math.max(0.001, projectLength(project));
  const rate = await rateHere(model);
  const expectedSeconds = rate && rate * clipSeconds;
  try {
    const answer = await transcribeProject(project, { model, language, signal, expectedSeconds, onProgress });
    if (answer.ok) await keepResult(key, hearing, answer, clipSeconds, (performance.now() - started) / 1000);
    return answer;
  } catch (error) {
    // Next time nobody tries so long a clip in the background.
    if (signal.reason === OUT_OF_TIME) {
      await recordRate(model, captionsOnCard(), BACKGROUND_CAPTIONS_SECONDS / clipSeconds, true);
    }
    throw error;
  }
}

async function keepResult(
  key: string,
  { model, language }: Hearing,
  answer: HeardCaptions,
  clipSeconds: number,
  secondsInAll: number,
) {
  const { workSeconds = secondsInAll, graphicsCard = false } = answer;
  await recordRate(model, graphicsCard, Math.max(0.001, workSeconds / clipSeconds));
  trackUsage('captions_made', {
    model,
    language,
    graphicsCard,
    clipSeconds: Math.round(clipSeconds),
    workSeconds: Math.round(workSeconds * 10) / 10,
    background: jobs.get(key)?.job.urgency() !== 'foreground',
  });
  await keepCaptions(key, answer).catch((error) => console.warn("[prepared-captions] couldn't be kept", error));
}
