import { settingsNow } from '../../../stores/settings-store.ts';

/** Who says in which quality a stream plays, and how a change of it goes. */
export interface QualityChoice {
  /** "auto" or a quality that the user picked for this very stream; null follows the one remembered for all. */
  readonly picked: string | null;
  /** Where a change is under way to. */
  readonly next: string | null;
  /** What the last change failed to reach, for as long as the user is told. */
  readonly missed: string | null;
}
export const NO_CHOICE: QualityChoice = { picked: null, next: null, missed: null };

/** "auto" or a quality: what the user picked for this stream, else what they picked last for any. */
export const wantedQuality = ({ picked }: QualityChoice) => picked ?? settingsNow()?.viewQuality ?? 'auto';
