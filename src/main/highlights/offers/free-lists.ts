import type { HighlightList } from '../../../shared/highlights/service-answers.ts';
import { showList } from '../captions/show-list.ts';
import { askAllowance } from '../job/allowance.ts';
import type { HighlightsJob } from '../job/job.ts';
import { doneState, offerOfRest, publishState } from '../job/publish-state.ts';
import { freeListGrew } from './growth.ts';
import { askClipsList, lacksViewerClips, listingOf, noteListing, waitForListing } from './viewer-clips.ts';

/** Fewer clips make no list at all. */
const ROUGH_LEAST_CLIPS = 8;

/**
 * The user asked for highlights: a list from viewers' clips costs them no hours. "ai": there is none to be had. "limit":
 * nor are there hours for the rest.
 */
export async function tryFreeList(job: HighlightsJob): Promise<'done' | 'wait' | 'limit' | 'ai'> {
  job.freeTried = true;
  const listing = listingOf(job);
  if (!listing) {
    if (lacksViewerClips(job)) job.aiWhy = 'no-clips';
    return 'ai';
  }
  if (!listing.answer) publishState(job, { phase: 'checking', progress: listing.progress, hours: job.hours });
  if (!noteListing(job, listing, await waitForListing(job, listing))) return 'ai';

  publishState(job, { phase: 'finding', progress: 0, free: true, hours: job.hours });
  const answer = await askClipsList(job, { more: true }, job.controller.signal);
  switch (answer.answer) {
    case 'saved':
      job.stats.claimedAt ??= Date.now();
      showList(job, answer.result);
      return 'done';
    case 'wait':
      job.elsewhere = true;
      publishState(job, { phase: 'finding', progress: answer.progress, hours: job.hours });
      return 'wait';
    case 'unavailable':
      publishState(job, { phase: 'off' });
      return 'done';
    case 'few':
      if (answer.hours) return 'limit';
  }
  job.aiWhy = 'few-clips';
  return 'ai';
}

/** Shows what can be made of few clips, and answers whether there is anything. */
export async function showRoughList(job: HighlightsJob): Promise<boolean> {
  const listing = job.shop.listings.known.get(job.vod.key);
  if (listing?.answer?.listing !== 'done' || listing.answer.clips < ROUGH_LEAST_CLIPS) return false;
  try {
    if (!listing.rough) {
      const asking = askClipsList(job, { rough: true }, job.shop.listings.stop.signal);
      listing.rough = asking;
      asking.catch(() => {
        listing.rough = null;
      });
    }
    const answer = await listing.rough;
    job.controller.signal.throwIfAborted();
    if (answer.answer === 'saved') showList(job, answer.result);
    else if (answer.answer === 'rough') {
      job.result = { ...answer.result, finder: 'audience', rough: true };
      publishState(job, doneState(job, job.result));
    } else return false;
    return true;
  } catch (error) {
    job.controller.signal.throwIfAborted();
    console.warn("[highlights] a rough list couldn't be had", error);
    return false;
  }
}

/** A list from viewers' clips is there: it may have to be made again, or its VOD has grown. */
export async function showFreeList(job: HighlightsJob, list: HighlightList, again: boolean) {
  const hasGrown = freeListGrew(job.vod, list);
  const mayMake = !job.againTried && job.vod.source && job.freeLists && !lacksViewerClips(job);
  if (!(again || hasGrown) || !mayMake) return showList(job, list);
  const isLonger = hasGrown && job.vod.seconds > list.seconds;
  const offerRest = () => {
    job.offer = offerOfRest(job, list);
    showList(job, list);
  };
  if (isLonger && !job.asked) return offerRest();
  if (job.stoppedHere) return showList(job, list);

  job.againTried = true;
  job.result = list;
  publishState(job, doneState(job, list));
  try {
    const answer = await askClipsList(job, job.asked ? { more: true } : {}, job.controller.signal);
    if (answer.answer === 'saved') {
      if (!isLonger || answer.result.seconds > list.seconds) return showList(job, answer.result);
      job.asked = false;
      return offerRest();
    }
    if (answer.answer === 'few' && answer.hours) {
      job.asked = false;
      await askAllowance(job);
      return offerRest();
    }
  } catch (error) {
    job.controller.signal.throwIfAborted();
    console.warn("[highlights] a free list couldn't be made again", error);
  }
  showList(job, list);
}
