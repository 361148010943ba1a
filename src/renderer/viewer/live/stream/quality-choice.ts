import { settingsNow } from '../../../stores/settings-store.ts';

/** Who says in which quality a stream plays, and how a change of it goes. */
export interface QualityChoice {
  /** "auto" or a quality that the user picked for this very streamer. */
  readonly picked: string | null;
  /** What had last been picked for any when the stream opened: whatever is picked later is for others. */
  readonly remembered: string;
  /** Where a change is under way to. */
  readonly next: string | null;
  /** What the last change failed to reach, for as long as the user is told. */
  readonly missed: string | null;
}

/** By streamer, for as long as the page lives. */
const picks = new Map<string, string>();

export const keepPick = (streamerId: string, quality: string) => void picks.set(streamerId, quality);

export const firstChoice = (streamerId: string): QualityChoice => ({
  picked: picks.get(streamerId) ?? null,
  remembered: settingsNow()?.viewQuality ?? 'auto',
  next: null,
  missed: null,
});

/** "auto" or a quality. */
export const wantedQuality = ({ picked, remembered }: QualityChoice) => picked ?? remembered;
