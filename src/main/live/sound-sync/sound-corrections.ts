import type { SoundCorrections } from '../../../shared/live/sound-corrections.ts';
import { pushEvent } from '../../core/push-event.ts';

/** Of so many measurements the middle one counts. */
const REMEMBERED = 3;
const LEAST_CHANGE_MS = 1;

/** The stream that the others are measured against. */
let reference: string | null = null;
/** The last measurements of each other stream, in ms. */
let measured: ReadonlyMap<string, readonly number[]> = new Map();
let published: SoundCorrections = {};

const middleOf = (values: readonly number[]) =>
  values.toSorted((left, right) => left - right)[Math.floor(values.length / 2)] ?? 0;

export function currentSoundCorrections(): SoundCorrections {
  if (reference === null || measured.size === 0) return {};
  return { [reference]: 0, ...Object.fromEntries([...measured].map(([id, values]) => [id, middleOf(values)])) };
}

/** Forgets the streams that are closed. Of those that are left, the longest open one is the measure from then on. */
export function keepCorrectionsOf(open: readonly string[]) {
  const [longest = null] = open;
  if (longest !== reference) {
    const known = longest === null ? undefined : measured.get(longest);
    const moved = middleOf(known ?? []);
    const others = known ? [...measured] : [];
    measured = new Map(others.map(([id, values]) => [id, values.map((value) => value - moved)]));
    reference = longest;
  }
  measured = new Map([...measured].filter(([id]) => open.includes(id) && id !== reference));
  publishSoundCorrections();
}

export function learnCorrection(id: string, ms: number) {
  measured = new Map([...measured, [id, [...(measured.get(id) ?? []), ms].slice(-REMEMBERED)]]);
  publishSoundCorrections();
}

function publishSoundCorrections() {
  const next = currentSoundCorrections();
  const ids = Object.keys(next);
  const isSame =
    ids.length === Object.keys(published).length &&
    ids.every((id) => Math.abs((next[id] ?? 0) - (published[id] ?? Number.POSITIVE_INFINITY)) < LEAST_CHANGE_MS);
  if (isSame) return;
  published = next;
  pushEvent('soundCorrectionsChanged', next);
}
