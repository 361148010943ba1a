import type { SoundCorrections } from '../../../../shared/live/sound-corrections.ts';
import { mirror } from '../../../stores/mirror.ts';

const corrections = mirror<SoundCorrections>(
  (hear) => strovia.onSoundCorrections(hear),
  () => strovia.soundCorrections(),
);

/** Milliseconds by which the stream's timestamps lead the moment that is heard. */
export function soundCorrection(sessionId: string): number {
  corrections.load();
  return corrections.current()?.[sessionId] ?? 0;
}
