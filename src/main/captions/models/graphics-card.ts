import { captionsOnGraphicsCard } from '../../../shared/captions/model-choice.ts';
import type { MachineInfo } from '../../../shared/system/machine-info.ts';
import { machineInfo } from '../../core/machine-info.ts';
import { currentSettings, onSettingsChange } from '../../core/settings.ts';
import { isOurOwn, whisperServerPath } from '../../tools/tool-paths.ts';

/** A system that doesn't tell its graphics devices is asked again, but not for ever. */
const LOOKUP_RETRY_MS = 60_000;
const LOOKUP_TRIES = 5;

/** null until it was looked up. */
let machine: MachineInfo | null = null;
let lookup: Promise<void> | null = null;
let unanswered = 0;
let askAgainAt = Number.POSITIVE_INFINITY;
let stopped = false;
const listeners = new Set<() => void>();

/** Called whenever speech may be heard by another device than before. */
export const onCardChanged = (listener: () => void) => void listeners.add(listener);
const tellChange = () => {
  for (const listener of listeners) listener();
};
onSettingsChange(tellChange);

/** Looks up once what this computer has; everybody waits for the same answer. */
export function checkGraphicsCard(): Promise<void> {
  if (performance.now() >= askAgainAt) lookup = null;
  lookup ??= lookUp();
  return lookup;
}

async function lookUp() {
  askAgainAt = Number.POSITIVE_INFINITY;
  const { info, gpuAnswered } = await machineInfo();
  if (gpuAnswered && machine?.gpuVendors.length === 0 && info.gpuVendors.length > 0) {
    console.warn(`[captions] the graphics card lookup answered this time: ${info.gpuVendors.join(', ')}`);
  }
  machine = withHearing(info);
  if (!gpuAnswered) noteUnanswered();
  tellChange();
}

function noteUnanswered() {
  unanswered++;
  if (unanswered >= LOOKUP_TRIES) {
    console.warn('[captions] the graphics card lookup never answered; the processor it is');
    return;
  }
  if (unanswered === 1) console.warn('[captions] the graphics card lookup went unanswered; asked again later');
  askAgainAt = performance.now() + LOOKUP_RETRY_MS;
}

/** What is known of this computer, once it was looked up. */
export const captionsMachine = () => machine;

/** Whether speech is heard by a graphics card now. */
export function captionsOnCard(): boolean {
  return !stopped && machine !== null && captionsOnGraphicsCard(currentSettings().captionsOnGraphicsCard, machine);
}

/** Speech could not be heard on the graphics card in this run. */
export const cardStopped = () => stopped;

/** The program that source builds bring along uses no card on Linux. */
export const withHearing = (info: MachineInfo): MachineInfo =>
  info.platform === 'linux' && isOurOwn(whisperServerPath()) ? { ...info, hearsOnCard: false } : info;

/** For the rest of the run. */
export function stopUsingCard() {
  if (stopped) return;
  stopped = true;
  console.warn('[captions] whisper stopped on the graphics card; using the processor');
  tellChange();
}
