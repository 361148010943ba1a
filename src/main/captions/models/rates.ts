import { z } from 'zod';
import { TRANSCRIPTION_MODELS, type TranscriptionModel } from '../../../shared/settings/choices.ts';
import { createDocument } from '../../core/document.ts';
import { inUserData } from '../../core/user-data.ts';

/** How fast each model hears on this computer: seconds of work for each second of sound. */
const PerformanceSchema = z.object({
  version: z.literal(1),
  rates: z.record(z.string(), z.number().positive()),
  /** How often each was measured. */
  counts: z.record(z.string(), z.int().min(0)).default({}),
});

/** One measurement may have been a bad moment. */
const TRUSTED_FROM = 2;
const CARD = '@graphics-card';

const document = createDocument(
  () => inUserData('prepared-captions', 'performance.json'),
  (raw) => {
    const { success, data } = PerformanceSchema.safeParse(raw);
    return { value: success ? data : { version: 1 as const, rates: {}, counts: {} }, isWhole: success };
  },
);
let isLoaded = false;

export const onRatesChanged = document.onChange;

/** Without the file nothing was ever measured. */
export async function loadRates() {
  if (isLoaded) return;
  try {
    await document.load();
    isLoaded = true;
  } catch (error) {
    console.warn("[captions] couldn't read how fast speech is heard here:", error);
  }
}

const keyOf = (model: TranscriptionModel, onCard: boolean) => `${model}${onCard ? CARD : ''}`;

export const measuredRate = (model: TranscriptionModel, onCard: boolean): number | undefined =>
  isLoaded ? document.now().rates[keyOf(model, onCard)] : undefined;

export function trustedRates(onCard: boolean): Partial<Record<TranscriptionModel, number>> {
  const isTrusted = (model: TranscriptionModel) =>
    isLoaded && (document.now().counts[keyOf(model, onCard)] ?? 0) >= TRUSTED_FROM;
  return Object.fromEntries(
    TRANSCRIPTION_MODELS.filter(isTrusted).map((model) => [model, measuredRate(model, onCard)]),
  );
}

/** A lower bound comes from work that was not finished. */
export async function recordRate(model: TranscriptionModel, onCard: boolean, rate: number, isLowerBound = false) {
  await loadRates();
  if (!isLoaded) return;
  const key = keyOf(model, onCard);
  document.keep(({ version, rates, counts }) => {
    const old = rates[key];
    const next = isLowerBound ? Math.max(old ?? 1, rate) : old === undefined ? rate : 0.75 * old + 0.25 * rate;
    return { version, rates: { ...rates, [key]: next }, counts: { ...counts, [key]: (counts[key] ?? 0) + 1 } };
  });
}

/** After the work moved to another card. */
export async function forgetCardRates() {
  await loadRates();
  if (!isLoaded) return;
  document.keep((performance) => {
    const isOther = ([key]: [string, number]) => !key.endsWith(CARD);
    const rates = Object.entries(performance.rates).filter(isOther);
    const counts = Object.entries(performance.counts).filter(isOther);
    if (rates.length === Object.keys(performance.rates).length) return performance;
    return { version: 1, rates: Object.fromEntries(rates), counts: Object.fromEntries(counts) };
  });
}
