import type { HighlightOffer } from '../../../shared/highlights/highlights-state.ts';
import type { HighlightsJob } from '../job/job.ts';
import { publishState } from '../job/publish-state.ts';
import { showRoughList } from './free-lists.ts';
import { lacksViewerClips, listingOf, noteListing, waitForListing } from './viewer-clips.ts';

export const offerOfAll = ({ vod: { seconds, growing } }: HighlightsJob): HighlightOffer => ({
  from: 0,
  seconds,
  growing,
});

export const showOffer = (job: HighlightsJob, offer: HighlightOffer) =>
  publishState(job, { phase: 'ready', offer, hours: job.hours });

const hasNoHours = ({ paused, hours }: HighlightsJob) =>
  paused || (hours !== null && !hours.unlimited && hours.left * 3600 < 1);

/** Nothing is found yet: offers to look, for free where viewers took enough clips. */
export async function offerFinding(job: HighlightsJob) {
  const offer = offerOfAll(job);
  const listing = listingOf(job);
  if (!listing) {
    if (lacksViewerClips(job)) job.aiWhy = 'no-clips';
    return showOffer(job, offer);
  }
  if (hasNoHours(job)) publishState(job, { phase: 'checking', progress: listing.progress, hours: job.hours });
  else showOffer(job, { ...offer, way: 'checking' });
  const isFree = noteListing(job, listing, await waitForListing(job, listing));
  if (isFree) return showOffer(job, { ...offer, way: 'free' });
  // Something is better than an offer that can't be taken.
  if (hasNoHours(job) && (await showRoughList(job))) return;
  showOffer(job, offer);
}
