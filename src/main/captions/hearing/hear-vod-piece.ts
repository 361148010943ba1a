/*
 * Turns a piece of a past broadcast into timed words. The program and the model have to be there
 * first; then the samples go into a WAV file for the speech detector, while the hearing itself
 * works on the samples in memory. The detector's spans join in later, when the words are cleaned.
 */
import { writeFile } from 'node:fs/promises';
import type { CaptionWord } from '../../../shared/project/caption.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { waitForModel } from '../models/speech-models.ts';
import { ensureWhisperServer, ModelRedownloadError } from '../server/ensure-server.ts';
import { ensureWhisperProgram } from '../server/whisper-program.ts';
import { wavFile } from '../words/wav.ts';
import { hearSound, SPEECH_SAMPLE_RATE } from './hear-sound.ts';
import { detectSpeech } from './speech-spans.ts';
import { withSpeechWav } from './speech-wav.ts';
import { whisperStallMs } from './stall-limit.ts';

interface VodPiece {
  /** 16,000 in a second. */
  readonly samples: Int16Array;
  readonly model: TranscriptionModel;
  readonly language: SpokenLanguage;
  /** Called when the hearing itself begins. */
  readonly onStart?: (() => void) | undefined;
}

/** The words of a piece of a past broadcast, in seconds from its first sample. */
export async function hearVodPiece(
  { samples, model, language, onStart }: VodPiece,
  signal: AbortSignal,
): Promise<readonly CaptionWord[]> {
  await ensureWhisperProgram(signal);
  const failure = await waitForModel(model, undefined, signal);
  // The wait hands back a failure instead of throwing it, so it is turned into an error here.
  if (failure) throw new ModelRedownloadError(failure);
  return withSpeechWav('highlights', signal, async (path) => {
    await writeFile(path, wavFile(samples, SPEECH_SAMPLE_RATE));
    // Not awaited, so detection runs while the server starts; hearSound waits for it after its
    // first pass.
    const speech = detectSpeech(path, signal);
    await ensureWhisperServer(model, signal);
    onStart?.();
    // The limit depends on the length in seconds: 480,000 samples count as 30.
    const stallMs = whisperStallMs(samples.length / SPEECH_SAMPLE_RATE, model);
    return (await hearSound(samples, speech, { model, language, signal, stallMs })).words;
  });
}
