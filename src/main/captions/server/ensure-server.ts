import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import type { FailureReason } from '../../../shared/words/failure.ts';
import { ToolMissingError } from '../../tools/run-tool.ts';
import { captionsOnCard, checkGraphicsCard, stopUsingCard } from '../models/graphics-card.ts';
import { checkModelFile, waitForModel } from '../models/speech-models.ts';
import { startServer, stopWhisperServer, untilReady, whisperServer } from './running-server.ts';
import { startOnCard } from './start-on-card.ts';
import { ensureWhisperProgram } from './whisper-program.ts';
import { hasEnded, type WhisperServer } from './whisper-server.ts';

export class ModelRedownloadError extends Error {
  readonly reason: FailureReason;

  constructor(reason: FailureReason) {
    super("the speech-to-text model couldn't be downloaded again");
    this.name = 'ModelRedownloadError';
    this.reason = reason;
  }
}

/** The server that hears with a model, started where it doesn't run yet. Reports only what a damaged model costs. */
export async function ensureWhisperServer(
  model: TranscriptionModel,
  signal: AbortSignal,
  onProgress?: (progress: CaptionProgress) => void,
): Promise<WhisperServer> {
  signal.throwIfAborted();
  await checkGraphicsCard();
  const onCard = captionsOnCard();
  const running = whisperServer();
  const fits = running?.model === model && (running.device !== 'processor') === onCard;
  // One whose start took too long may have come up since; one that hangs makes way.
  if (running && fits && !hasEnded(running.process)) {
    const server = await untilReady(running, signal).catch(unlessFinal(signal));
    if (server) return server;
  }
  await ensureWhisperProgram(signal);
  if (onCard) {
    const server = await startOnCard(model, signal).catch(unlessFinal(signal));
    if (server) return server;
    console.warn("[captions] whisper-server didn't start on the graphics card");
    stopUsingCard();
  }
  return startOnProcessor(model, signal, onProgress);
}

/** A start that failed is no reason to give up, unless nobody waits any longer or there is nothing to start. */
const unlessFinal = (signal: AbortSignal) => (error: unknown) => {
  signal.throwIfAborted();
  if (error instanceof ToolMissingError) throw error;
  return null;
};

async function startOnProcessor(
  model: TranscriptionModel,
  signal: AbortSignal,
  onProgress: ((progress: CaptionProgress) => void) | undefined,
): Promise<WhisperServer> {
  const start = () => startServer(model, 'processor', signal);
  for (const next of ["didn't start; trying again", "didn't start again; checking the model"]) {
    const server = await start().catch(unlessFinal(signal));
    if (server) return server;
    console.warn(`[captions] whisper-server ${next}`);
  }
  stopWhisperServer();
  if (await checkModelFile(model)) throw new Error("whisper-server doesn't start");
  const failure = await waitForModel(model, onProgress, signal);
  if (failure) throw new ModelRedownloadError(failure);
  return start();
}
