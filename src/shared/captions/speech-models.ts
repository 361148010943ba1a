import { clamp } from '../clamp.ts';
import type { TranscriptionModel } from '../settings/choices.ts';
import type { FailureReason } from '../words/failure.ts';
import type { Message } from '../words/message.ts';
import type { Translator } from '../words/translator.ts';
import { modelMessages } from './model-messages.ts';

export interface ModelFile {
  readonly file: string;
  readonly bytes: number;
  readonly sha256: string;
}

/** The file named small.en hears every language; tiny.en hears English only. */
export const MODEL_FILES: Readonly<Record<TranscriptionModel, ModelFile>> = {
  'tiny.en': {
    file: 'ggml-tiny.en-q5_1.bin',
    bytes: 32166155,
    sha256: 'c77c5766f1cef09b6b7d47f21b546cbddd4157886b3b5d6d4f709e91e66c7c2b',
  },
  'small.en': {
    file: 'ggml-small-q5_1.bin',
    bytes: 190085487,
    sha256: 'ae85e4a935d7a567bd102fe55afc16bb595bdb618e11b2fc7591bc08120411bb',
  },
  'large-v3-turbo': {
    file: 'ggml-large-v3-turbo-q5_0.bin',
    bytes: 574041195,
    sha256: '394221709cd5ad1f40c46e6031ca61bce88931e6e088c188294c6d5a55ffa7e2',
  },
};

export const MODEL_NAMES: Readonly<Record<TranscriptionModel, Message>> = {
  'tiny.en': modelMessages.fast,
  'small.en': modelMessages.balanced,
  'large-v3-turbo': modelMessages.accurate,
};

/** Where a model's download stands. */
export type SpeechModelState =
  | { state: 'missing' }
  /** It waits while there is no connection. */
  | { state: 'downloading'; received: number; total: number; waiting?: true }
  /** Seconds of work for each second of sound, once this computer has shown them. */
  | { state: 'ready'; measured?: number }
  | { state: 'failed'; reason: FailureReason };
export type SpeechModelStates = Readonly<Record<TranscriptionModel, SpeechModelState>>;

export function modelForLanguage(model: TranscriptionModel, language: string): TranscriptionModel {
  return model === 'tiny.en' && language !== 'en' ? 'small.en' : model;
}

export function measuredRates(states: SpeechModelStates): Partial<Record<TranscriptionModel, number>> {
  const rates = Object.entries(states).flatMap(([model, state]) =>
    state.state === 'ready' && state.measured !== undefined ? [[model, state.measured]] : [],
  );
  return Object.fromEntries(rates);
}

export function downloadPercent(state: SpeechModelState): number {
  if (state.state !== 'downloading' || state.total <= 0) return 0;
  return Math.min(100, Math.floor((state.received * 100) / state.total));
}

export function formatModelSize(bytes: number): string {
  return `${Math.round(bytes / 1_000_000)} MB`;
}

export function formatCaptionSpeed(secondsPerMinute: number, t: Translator): string {
  if (secondsPerMinute < 60) {
    return t(modelMessages.speedSeconds, { seconds: Math.max(1, Math.round(secondsPerMinute)) });
  }
  return t(modelMessages.speedMinutes, { minutes: Math.round(secondsPerMinute / 60) });
}

/** Seconds of work for each minute of sound: on a processor with eight threads, a graphics card, Intel graphics. */
const SECONDS_PER_MINUTE: Record<TranscriptionModel, { processor: number; card: number; intel: number }> = {
  'tiny.en': { processor: 2, card: 1, intel: 2 },
  'small.en': { processor: 9, card: 3, intel: 9 },
  'large-v3-turbo': { processor: 33, card: 3, intel: 30 },
};

/** What of a computer decides how fast it hears speech. */
interface HearingMachine {
  gpuVendors: readonly string[];
  cpuThreads: number;
  avx2: boolean | null;
}

/** Seconds of work to expect for each minute of sound, as long as nothing was measured. */
export function estimateCaptionSeconds(model: TranscriptionModel, machine: HearingMachine, onCard = false): number {
  const seconds = SECONDS_PER_MINUTE[model];
  if (onCard) {
    const { gpuVendors } = machine;
    return gpuVendors.length > 0 && gpuVendors.every((vendor) => vendor === 'intel') ? seconds.intel : seconds.card;
  }
  // One thread is left to the rest of the system; whisper gains nothing from more than eight.
  const threads = clamp(machine.cpuThreads - 1, 1, 8);
  return ((seconds.processor * 8) / threads) * (machine.avx2 === false ? 12 : 1);
}
