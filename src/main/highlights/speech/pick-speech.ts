import { MODEL_FILES, modelForLanguage } from '../../../shared/captions/speech-models.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { loadHearingSpeed } from '../../captions/models/hearing-speed.ts';
import { modelToUse } from '../../captions/models/model-to-use.ts';
import { speechModelStates } from '../../captions/models/speech-models.ts';
import { transcribeVodPiece } from '../../captions/queue/vod-pieces.ts';
import { ensureWhisperProgram } from '../../captions/server/whisper-program.ts';
import { waitForTool } from '../../tools/tool-downloads.ts';
import type { Speech, SpeechOptions } from '../job/workshop.ts';
import { largeModelSuitsHere } from './large-model-suits.ts';
import { waitForLargeModel } from './wait-for-large-model.ts';

/** How a VOD is heard here. Fails where a tool is missing, before anything is fetched or charged. */
export async function pickSpeech(signal: AbortSignal, { forClaim, setup }: SpeechOptions): Promise<Speech> {
  await waitForTool('ffmpeg', signal);
  await ensureWhisperProgram(signal);
  await loadHearingSpeed();
  if (forClaim && (await takesLargeModel(signal, setup))) return speechWith('large-v3-turbo', 'large');
  const model = await modelToUse();
  return speechWith(model, model === 'large-v3-turbo' && largeModelSuitsHere() ? 'large' : 'small');
}

async function takesLargeModel(signal: AbortSignal, setup: SpeechOptions['setup']): Promise<boolean> {
  if (!largeModelSuitsHere()) return false;
  if (speechModelStates()['large-v3-turbo'].state === 'ready') return true;
  // The card may have failed while the model came.
  return setup !== undefined && (await waitForLargeModel(signal, setup)) && largeModelSuitsHere();
}

const speechWith = (model: TranscriptionModel, words: Speech['words']): Speech => ({
  words,
  modelFor: (language) => `whisper.cpp ${MODEL_FILES[modelForLanguage(model, language)].file.replace(/\.bin$/, '')}`,
  hear: (samples, signal, language, onStart) => transcribeVodPiece(samples, model, signal, language, onStart),
});
