import type { FailureReason } from '../words/failure.ts';

/** From and to, in epoch ms on the stream's clock. */
export interface RecordedRange {
  readonly start: number;
  readonly end: number;
}

/** What can be clipped of one open stream. */
export interface BufferStatus {
  /** Clips fit into one of them; empty while nothing is recorded. */
  readonly ranges: readonly RecordedRange[];
  /** The quality that is recorded in place of the best, such as "720p": the line is too slow for more. */
  readonly lowered: string | null;
  /** The line is too slow for the lowest quality. */
  readonly struggling: boolean;
  /** Why nothing more is recorded. */
  readonly failure: FailureReason | null;
}
