import { stat } from 'node:fs/promises';
import type { JobStage, QueueJob, RenderDestination } from '../../shared/queue/queue-document.ts';
import type { LoudnessLevel } from '../../shared/render/sound-filters.ts';
import type { Encoder } from '../../shared/settings/choices.ts';
import { failureReason, isFolderProblem } from '../../shared/words/failure.ts';
import { answered } from '../core/in-time.ts';
import { currentSettings } from '../core/settings.ts';
import { translate } from '../core/translate.ts';
import { errorFields, type TrackUsage, type UsageProps } from '../reports/usage-props.ts';
import { ffmpegFailure, ffmpegLines } from '../tools/ffmpeg-failure.ts';
import { BrokenSources, checkSources } from './check-sources.ts';
import { tryCopyRender } from './copy-render.ts';
import { type EncodeResult, encodeRender } from './encode-render.ts';
import { encoderChoiceNow, noteEncoderSpeed } from './encoders.ts';
import { measureLoudness } from './loudness.ts';
import { watchOutput } from './output-watch.ts';
import type { ConditionsWatch } from './render-conditions.ts';
import { isWritten, makeInFirstFolder, placeOutputs, removeRenderTemps } from './render-files.ts';
import { renderMessages } from './render-messages.ts';
import { withFormats } from './with-formats.ts';

/** A render under way. */
export interface Render {
  job: QueueJob;
  signal: AbortSignal;
  startedAt: number;
  /** What usage events tell of it, as far as that is known. */
  report: UsageProps;
  conditions: ConditionsWatch;
  /** Changes the job's record; what passes quickly is shown and not saved. */
  patch: (fields: Partial<QueueJob>) => Promise<void>;
  /** The same without writing the queue each time. */
  showProgress: (fields: Partial<QueueJob>) => void;
  trackUsage: TrackUsage;
}

/** FFmpeg ended without a video. */
class EncodeFailed extends Error {
  override name = 'EncodeFailed';
  /** Private, so that logs do not repeat all that FFmpeg said. */
  readonly #result: EncodeResult;

  constructor(result: EncodeResult) {
    super(ffmpegLines(result.stderr).join('\n') || translate(renderMessages.ffmpegFailed));
    this.#result = result;
  }

  get result() {
    return this.#result;
  }
}

/** Turns a job into its files and answers what then stands in its record; nothing, when it was stopped. */
export async function runRender(render: Render): Promise<Partial<QueueJob> | undefined> {
  const { job, signal, trackUsage } = render;
  let stage: JobStage = 'prepare';
  try {
    if (isWritten(job)) return await finishedJob(job.destinations, null, false);
    const { made, place } = await makeInFirstFolder(job, signal, async (file) => {
      await checkSources(job.project);
      const project = await withFormats(job.project);
      const known = { ...render, job: { ...job, project } };
      const loudness = await findLoudness(known);
      stage = 'encode';
      const copied = await tryCopyRender(project, file, loudness, signal);
      return { copied, encoded: copied || signal.aborted ? undefined : await encode(known, file, loudness) };
    });
    const { copied, encoded } = made;
    if (signal.aborted) {
      await removeRenderTemps(job);
      return undefined;
    }
    stage = 'write';
    render.showProgress({ stage, progress: 1, remaining: 0 });
    const { destinations, problem } = await placeOutputs(job, place, signal, (chosen) =>
      render.patch({ destinations: chosen }),
    );
    // What is written stays written: another try is for the others alone.
    render.patch({ destinations });
    if (problem) throw problem;
    const end = await finishedJob(destinations, encoded?.encoder ?? null, copied);
    trackUsage('render_finished', {
      clipSeconds: job.duration,
      renderSeconds: secondsSince(render.startedAt),
      ...(encoded ? { encodeSeconds: encoded.seconds } : {}),
      sizeBytes: end.size,
      encoder: encoded?.encoder ?? 'copy',
      destinations: job.destinations.length,
      captions: job.project.captions.length > 0,
      ...chunkProps(encoded),
      ...render.report,
      ...render.conditions.props(),
    });
    return end;
  } catch (error) {
    await removeRenderTemps(job);
    if (signal.aborted) return undefined;
    console.error('[render]', error);
    const result = error instanceof EncodeFailed ? error.result : undefined;
    const failure = failureReason(error);
    trackUsage('render_failed', {
      reason: failure,
      clipSeconds: job.duration,
      stage,
      ...(result ? ffmpegFailure(result) : errorFields(error)),
      ...chunkProps(result),
      ...render.report,
      ...render.conditions.props(),
    });
    const problem = error instanceof BrokenSources ? error.problem : null;
    return { status: 'failed', stage: null, remaining: null, failure, problem };
  }
}

/** The record of a job whose every destination has its file. */
async function finishedJob(destinations: readonly RenderDestination[], encoder: Encoder | null, copied: boolean) {
  const outputs = destinations.flatMap(({ file }) => file ?? []);
  const { size } = await answered(stat(outputs[0] ?? ''));
  return { status: 'done', stage: null, progress: 1, remaining: null, encoder, copied, outputs, size } as const;
}

const secondsSince = (start: number) => (Date.now() - start) / 1000;
const chunkProps = (made: { chunks: number } | undefined): UsageProps =>
  made && made.chunks > 1 ? { chunks: made.chunks } : {};

async function findLoudness({ job, signal, report }: Render): Promise<LoudnessLevel | null> {
  const started = Date.now();
  const level = currentSettings().autoLoudness ? await measureLoudness(job.project, signal) : null;
  if (level) Object.assign(report, { loudnessGainDb: level.gainDb, loudnessLimited: level.limited });
  report.loudnessWaitSeconds = Math.round(secondsSince(started) * 10) / 10;
  return level;
}

interface Encoded {
  encoder: Encoder;
  seconds: number;
  chunks: number;
}

/** Encodes with the best encoder, and once more with the processor's when a graphics card lets us down. */
async function encode(render: Render, output: string, loudness: LoudnessLevel | null): Promise<Encoded | undefined> {
  const { job, signal, patch } = render;
  const choice = await encoderChoiceNow();
  Object.assign(render.report, choice.report);
  const attempt = async (encoder: Encoder) => {
    const { gone, stop } = await watchOutput(output);
    const result = await encodeRender({
      job,
      output,
      encoder,
      loudness,
      signal: AbortSignal.any([signal, gone]),
      onStart: () => patch({ stage: 'encode', encoder, progress: 0, fps: null, remaining: null }),
      onProgress: render.showProgress,
    }).finally(stop);
    gone.throwIfAborted();
    return result;
  };

  let { encoder } = choice;
  let result = await attempt(encoder);
  if (result.code !== 0 && !signal.aborted && encoder !== 'libx264' && canRetry(result)) {
    console.warn(`[render] ${encoder} failed, retrying with libx264:`, result.stderr);
    render.report.fellBackFrom = encoder;
    encoder = 'libx264';
    result = await attempt(encoder);
  }
  if (signal.aborted) return undefined;
  if (result.code !== 0) throw new EncodeFailed(result);
  const seconds = result.ms / 1000;
  if (!choice.cpuBusy) {
    noteEncoderSpeed(encoder, job.duration, seconds).catch((error) =>
      console.warn("[render] couldn't remember this render's speed:", error),
    );
  }
  return { encoder, seconds, chunks: result.chunks };
}

/** Another encoder writes to the same folder. */
function canRetry({ stderr }: EncodeResult): boolean {
  const reason = failureReason(ffmpegLines(stderr).join('\n'));
  return !isFolderProblem(reason) && reason !== 'not-allowed';
}
