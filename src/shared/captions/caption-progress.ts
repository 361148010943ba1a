/** How far the captions are that somebody waits for. */
export interface CaptionProgress {
  readonly stage: 'model' | 'audio' | 'loading' | 'transcribing' | 'finishing';
  /** From 0 to 100. */
  readonly percent: number;
  /** What happens now, in the interface's language. */
  readonly label: string;
  /** The percentage says nothing yet. */
  readonly indeterminate?: true;
  /** The percentage and the time are guesses. */
  readonly estimated?: true;
  readonly remainingSeconds?: number;
  /** Unix time in milliseconds. */
  readonly estimatedFinishAt?: number;
}
