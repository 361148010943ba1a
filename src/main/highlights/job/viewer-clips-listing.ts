import type { ClipsAnswer, ListingAnswer } from '../../../shared/highlights/service-answers.ts';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';

export type FinishedListing = Exclude<ListingAnswer, { listing: 'listing' }>;

/** The clips that viewers took of a VOD, as the service counts them; all jobs of the VOD share it. */
export interface ViewerClipsListing {
  /** When it began, in ms since 1970. */
  readonly at: number;
  progress: number;
  /** Once it is known. */
  answer: FinishedListing | null;
  readonly coming: Promise<FinishedListing>;
  isReported: boolean;
  /** The list that was made of few clips. */
  rough: Promise<ClipsAnswer> | null;
}

export interface ViewerClipsListings {
  readonly known: Map<HighlightsKey, ViewerClipsListing>;
  /** They go on when a single job is stopped. */
  stop: AbortController;
}
