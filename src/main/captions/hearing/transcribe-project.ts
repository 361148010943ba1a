import { readFile } from 'node:fs/promises';
import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';
import type { CaptionsAnswer } from '../../../shared/captions/captions-answer.ts';
import { estimateCaptionSeconds } from '../../../shared/captions/speech-models.ts';
import type { Project } from '../../../shared/project/document.ts';
import { projectLength } from '../../../shared/project/queries.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import { transcriptionLeadIn, whisperAudioArgs } from '../../../shared/render/transcription-args.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { type FailureReason, failureReason } from '../../../shared/words/failure.ts';
import { translate } from '../../core/translate.ts';
import { runFfmpeg } from '../../tools/ffmpeg.ts';
import { captionProgressMessages } from '../caption-progress-messages.ts';
import { captionsMachine } from '../models/graphics-card.ts';
import { waitForModel } from '../models/speech-models.ts';
import { ensureWhisperServer, ModelRedownloadError } from '../server/ensure-server.ts';
import { ensureWhisperProgram } from '../server/whisper-program.ts';
import { afterLeadIn, cutAtEnd } from '../words/onto-timeline.ts';
import { wavSamples } from '../words/wav.ts';
import { hearSound, SPEECH_SAMPLE_RATE } from './hear-sound.ts';
import { progressEstimator, whisperProgress } from './progress-estimator.ts';
import { detectSpeech } from './speech-spans.ts';
import { withSpeechWav } from './speech-wav.ts';
import { whisperStallMs } from './stall-limit.ts';

const REPORT_EVERY_MS = 200;
const FFMPEG_LIMIT_MS = 300_000;

interface Transcription {
  readonly model: TranscriptionModel;
  readonly language: SpokenLanguage;
  readonly signal: AbortSignal;
  /** Of work, where this computer has shown how fast it is. */
  readonly expectedSeconds?: number | undefined;
  readonly onProgress: (progress: CaptionProgress) => void;
}

/** Hears what is said on a project's main track. Fails only when the signal says so; else the answer tells why not. */
export async function transcribeProject(project: Project, options: Transcription): Promise<CaptionsAnswer> {
  const { model, signal, onProgress } = options;
  const { checkingAudio } = captionProgressMessages;
  onProgress({ stage: 'audio', percent: 2, label: translate(checkingAudio), indeterminate: true });
  if (!whisperAudioArgs(project, '')) return { ok: false, reason: 'no-audio' };
  try {
    // Nobody fetches a large model in vain.
    await ensureWhisperProgram(signal);
    const failure = await waitForModel(model, onProgress, signal);
    if (failure) return { ok: false, reason: 'model', failure };
    return await withSpeechWav('transcribe', signal, (path) => transcribe(project, path, options));
  } catch (error) {
    signal.throwIfAborted();
    console.error('[captions]', error);
    if (error instanceof ModelRedownloadError) return { ok: false, reason: 'model', failure: error.reason };
    return { ok: false, reason: 'failed', failure: captionsFailure(failureReason(error)) };
  }
}

/** The server is on this computer: the internet has nothing to do with its connection. */
const captionsFailure = (reason: FailureReason): FailureReason => (reason === 'connection' ? 'unknown' : reason);

async function transcribe(
  project: Project,
  path: string,
  { model, language, signal, expectedSeconds, onProgress }: Transcription,
): Promise<CaptionsAnswer> {
  const { preparingAudio, loadingModel, transcribing, building, ready } = captionProgressMessages;
  onProgress({ stage: 'audio', percent: 12, label: translate(preparingAudio), indeterminate: true });
  const started = performance.now();
  // The server loads its model while FFmpeg works, and nobody waits for it should that fail.
  const noSound = new AbortController();
  const starting = ensureWhisperServer(model, AbortSignal.any([signal, noSound.signal]), onProgress);
  starting.catch(() => {});
  await writeSpeechWav(project, path, signal).catch((error) => {
    noSound.abort();
    throw error;
  });
  const soundSeconds = (performance.now() - started) / 1000;
  onProgress({ stage: 'loading', percent: 16, label: translate(loadingModel), indeterminate: true });
  const { device } = await starting;
  const samples = wavSamples(await readFile(path));

  const clipSeconds = Math.max(0.001, projectLength(project));
  const machine = captionsMachine();
  const perMinute = machine ? estimateCaptionSeconds(model, machine, device !== 'processor') : Number.NaN;
  const estimator = progressEstimator(clipSeconds, expectedSeconds ?? (perMinute * clipSeconds) / 60, Date.now());
  const hearingAt = (percent: number, remainingSeconds: number, estimated?: true) =>
    onProgress({
      stage: 'transcribing',
      percent,
      label: translate(transcribing),
      remainingSeconds,
      estimatedFinishAt: Date.now() + remainingSeconds * 1000,
      ...(estimated && { estimated }),
    });
  const reportEstimate = () => {
    const { share, remainingSeconds } = estimator.read(Date.now());
    hearingAt(20 + 76 * share, remainingSeconds, true);
  };
  reportEstimate();
  const timer = setInterval(reportEstimate, REPORT_EVERY_MS);
  try {
    const heard = await hearSound(samples, detectSpeech(path, signal), {
      model,
      language,
      signal,
      stallMs: whisperStallMs(clipSeconds, model),
      onOutput: whisperProgress((percent) => {
        estimator.report(percent, Date.now());
        reportEstimate();
      }),
      onHeard: () => clearInterval(timer),
      onAgain: (why, done, remaining) => hearingAt(why === 'loop' ? 96 : 96 + 2 * done, remaining),
    });
    onProgress({ stage: 'finishing', percent: 98, label: translate(building) });
    const leadIn = transcriptionLeadIn(project);
    const length = samples.length / SPEECH_SAMPLE_RATE - leadIn;
    const words = cutAtEnd(afterLeadIn(heard.words, leadIn), length);
    onProgress({ stage: 'finishing', percent: 100, label: translate(ready) });
    const workSeconds = soundSeconds + heard.seconds;
    return { ok: true, words, model, language, workSeconds, graphicsCard: heard.onCard };
  } finally {
    clearInterval(timer);
  }
}

async function writeSpeechWav(project: Project, path: string, signal: AbortSignal) {
  const timeoutMs = Math.max(FFMPEG_LIMIT_MS, 1000 * projectLength(project));
  const { code, stderr } = await runFfmpeg(whisperAudioArgs(project, path) ?? [], { timeoutMs, signal });
  signal.throwIfAborted();
  if (code !== 0) throw new Error(stderr.trim() || 'FFmpeg failed');
}
