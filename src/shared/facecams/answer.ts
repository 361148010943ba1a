import type { Cam } from '../project/facecam.ts';
import type { FailureReason } from '../words/failure.ts';

/** A cam that the detector saw; a higher score is more certain. */
export interface SeenCam extends Pick<Cam, 'box' | 'kind'> {
  score: number;
}

/** Where the cams of one video are, and when they show; times are seconds of the file. */
export interface FacecamAnalysis {
  /** In time order, without overlaps; the best cam comes first. */
  stretches: { start: number; end: number; cams: SeenCam[] }[];
  found: SeenCam[];
  /** The streamer mostly fills the whole picture. */
  fullframe: boolean;
  /** The likeliest cam, when none was found for certain. */
  guess: SeenCam | null;
}

/** The analysis as the Editor gets it, with what is remembered of the streamer. */
export interface FacecamAnswer extends FacecamAnalysis {
  streamerId: string | null;
  /** The cams that the user chose for this streamer before, and when they show here. */
  remembered: { cams: Pick<Cam, 'box' | 'kind'>[]; stretches: [start: number, end: number][] } | null;
}

/** What came of the look for facecams in a video; the reason is null when the open project has no such video. */
export type FacecamCheck =
  | { readonly status: 'checked'; readonly result: FacecamAnswer }
  | { readonly status: 'failed'; readonly reason: FailureReason | null };

/** Where a cam added by hand most likely belongs: on a frame that was found, around the face, or at the usual place. */
export interface FoundPlace {
  readonly box: Cam['box'];
  readonly why: 'frame' | 'face' | 'usual';
}
