import type { FacecamCheck } from '../../../shared/facecams/answer.ts';
import type { FailureReason } from '../../../shared/words/failure.ts';

/** How the search for a video's cams goes; a video without a record is still to be searched. */
export type CamSearch = {
  /** The address of the file: one that was found again has another, and is searched again. */
  readonly src: string;
} & (
  | { readonly state: 'searching'; readonly answer: Promise<FacecamCheck> }
  | { readonly state: 'failed'; readonly reason: FailureReason | null }
);

export interface FacecamFacts {
  /** By the ids of the videos. A search that is done leaves its answer in the clip, and nothing here. */
  camSearches: Readonly<Record<string, CamSearch>>;
  /** The place of a cam is looked for that the user adds. */
  placingCam: boolean;
}

export const FACECAMS: FacecamFacts = { camSearches: {}, placingCam: false };
