import type { FailureReason } from '../words/failure.ts';

/** Where one stream of a clip ends, and how far its sound is off. */
export interface StreamCut {
  /** Epoch ms on the stream's clock: what the picture showed. */
  readonly end: number;
  /** The stream's `SoundCorrections` entry, or 0. */
  readonly soundShift: number;
}

export interface CaptureFailure {
  readonly ok: false;
  /** "not-recording": one of the streams has no recording. "no-footage": nothing of the asked time is recorded. */
  readonly reason: 'failed' | 'not-recording' | 'no-footage';
  readonly failure?: FailureReason | null;
}

/** One stream's part of a clip; from and to in epoch ms on the stream's clock. */
export interface CaptureFile {
  readonly sessionId: string;
  readonly path: string;
  readonly start: number;
  readonly end: number;
  /** Of the file, which is shorter where the stream broke off. */
  readonly seconds: number;
  /** Absent when the clip library could not take the file. */
  readonly clipId?: string;
}

export type CaptureResult =
  | {
      readonly ok: true;
      /** The file, or for several streams the folder with theirs. */
      readonly path: string;
      /** The length asked for. */
      readonly seconds: number;
      /** In the order of the streams; one whose time isn't recorded has none. */
      readonly files: readonly CaptureFile[];
    }
  | CaptureFailure;

export const captureFailed: CaptureFailure = { ok: false, reason: 'failed' };
