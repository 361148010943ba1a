import type { AppSettings } from '../settings/app-settings.ts';
import { TRANSCRIPTION_MODELS, type TranscriptionModel } from '../settings/choices.ts';
import type { MachineInfo } from '../system/machine-info.ts';
import { measuredRates, modelForLanguage, type SpeechModelStates } from './speech-models.ts';

/** Below this many threads the accurate model keeps people waiting. */
const ACCURATE_MIN_THREADS = 12;
/** The longest that a usual clip may take. */
const ACCURATE_LIMIT = { clipSeconds: 30, workSeconds: 50 };

type Rates = Partial<Record<TranscriptionModel, number>>;

/** Whether this computer has shown that the accurate model is not for it. */
export const accurateTooSlow = (rates: Rates) =>
  (rates['large-v3-turbo'] ?? 0) * ACCURATE_LIMIT.clipSeconds > ACCURATE_LIMIT.workSeconds;

/** Whether speech is heard by a graphics card, as far as the switch and the machine say. */
export function captionsOnGraphicsCard(
  switchedOn: boolean,
  { platform, gpuVendors, hearsOnCard }: Pick<MachineInfo, 'platform' | 'gpuVendors' | 'hearsOnCard'>,
) {
  if (!switchedOn || hearsOnCard === false) return false;
  if (platform === 'darwin') return gpuVendors.length > 0;
  return ['win32', 'linux'].includes(platform) && gpuVendors.some((vendor) => vendor !== 'apple');
}

interface Hearing {
  onCard: boolean;
  /** Of the captions. */
  language: string;
  rates?: Rates;
}

export function recommendTranscriptionModel(
  { avx2, cpuThreads }: Pick<MachineInfo, 'avx2' | 'cpuThreads'>,
  { onCard, language, rates = {} }: Hearing,
): TranscriptionModel {
  if (!onCard && avx2 === false) return modelForLanguage('tiny.en', language);
  if (!onCard && cpuThreads < ACCURATE_MIN_THREADS) return 'small.en';
  return accurateTooSlow(rates) ? 'small.en' : 'large-v3-turbo';
}

/** What stands in for the recommended model until it is there: the largest one that is, and hears the language. */
export function autoModelNow(
  recommended: TranscriptionModel,
  language: string,
  isReady: (model: TranscriptionModel) => boolean,
) {
  if (isReady(recommended)) return recommended;
  const hears = (model: TranscriptionModel) => modelForLanguage(model, language) === model;
  return TRANSCRIPTION_MODELS.findLast((model) => hears(model) && isReady(model)) ?? recommended;
}

/** The model in use; without the states of the downloads, the one that will be. */
export function effectiveModel(
  settings: Pick<AppSettings, 'transcriptionModel' | 'captionsOnGraphicsCard'>,
  machine: MachineInfo,
  language: string,
  states?: SpeechModelStates | null,
): TranscriptionModel {
  if (settings.transcriptionModel !== 'auto') return settings.transcriptionModel;
  const recommended = recommendTranscriptionModel(machine, {
    onCard: captionsOnGraphicsCard(settings.captionsOnGraphicsCard, machine),
    language,
    rates: states ? measuredRates(states) : {},
  });
  return states ? autoModelNow(recommended, language, (model) => states[model].state === 'ready') : recommended;
}
