import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { captionsOnCard, checkGraphicsCard } from './graphics-card.ts';
import { loadRates, measuredRate } from './rates.ts';

/** Has it known which device hears speech here, and how fast. */
export async function loadHearingSpeed() {
  await Promise.all([loadRates(), checkGraphicsCard()]);
}

/** Seconds of work for each second of sound on the device that hears now; undefined until they were measured. */
export async function rateHere(model: TranscriptionModel): Promise<number | undefined> {
  await loadHearingSpeed();
  return measuredRate(model, captionsOnCard());
}
