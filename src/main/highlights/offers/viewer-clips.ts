import { setTimeout as sleep } from 'node:timers/promises';
import type { ClipsAnswer } from '../../../shared/highlights/service-answers.ts';
import { SignedOutError } from '../client/service-errors.ts';
import type { HighlightsJob } from '../job/job.ts';
import { publishState } from '../job/publish-state.ts';
import type { FinishedListing, ViewerClipsListing } from '../job/viewer-clips-listing.ts';

const FRESH_MS = 5 * 60_000;
const MOST_KEPT = 20;

const hasViewerClips = ({ vod }: HighlightsJob) => /^(twitch|kick):/.test(vod.key);

/** Free lists are on offer, but not for this VOD's site. */
export const lacksViewerClips = (job: HighlightsJob) => job.freeLists && !hasViewerClips(job);

/** Null where no list could be made from clips. Whoever was offered such a list gets the listing that it came from. */
export function listingOf(job: HighlightsJob): ViewerClipsListing | null {
  if (!job.freeLists || !hasViewerClips(job)) return null;
  const { known } = job.shop.listings;
  const listing = known.get(job.vod.key);
  if (listing && (job.sawFree || Date.now() - listing.at <= FRESH_MS)) return listing;
  known.delete(job.vod.key);
  for (const key of [...known.keys()].slice(0, Math.max(0, known.size - MOST_KEPT + 1))) known.delete(key);
  const started = startListing(job);
  known.set(job.vod.key, started);
  return started;
}

function startListing(job: HighlightsJob): ViewerClipsListing {
  const listing: ViewerClipsListing = {
    at: Date.now(),
    progress: 0,
    answer: null,
    coming: list(job, (progress) => {
      listing.progress = Math.max(listing.progress, progress);
      showChecking(job.shop.jobs.get(job.vod.key), listing.progress);
    }).then((answer) => {
      listing.answer = answer;
      return answer;
    }),
    isReported: false,
    rough: null,
  };
  return listing;
}

async function list({ shop, vod }: HighlightsJob, onProgress: (progress: number) => void): Promise<FinishedListing> {
  const { signal } = shop.listings.stop;
  try {
    for (;;) {
      const answer = await shop.api.list(vod.key, { channel: vod.channel.slice(0, 100) }, signal);
      if (answer.listing !== 'listing') return answer;
      onProgress(answer.progress);
      await sleep(shop.waits.listing, undefined, { signal });
    }
  } catch (error) {
    if (!signal.aborted && !(error instanceof SignedOutError)) {
      console.warn("[highlights] the server couldn't count the viewer clips", error);
    }
    return { listing: 'failed', why: 'failed', ms: 0, pages: 0 };
  }
}

/** Only where it shows already that clips are counted. */
function showChecking(job: HighlightsJob | undefined, progress: number) {
  if (job?.state.phase === 'checking') publishState(job, { phase: 'checking', progress, hours: job.hours });
}

/** Waits for the listing as long as the job lives. */
export function waitForListing({ controller }: HighlightsJob, { coming }: ViewerClipsListing) {
  const { signal } = controller;
  return new Promise<FinishedListing>((resolve, reject) => {
    const stop = () => reject(signal.reason);
    if (signal.aborted) return stop();
    signal.addEventListener('abort', stop, { once: true });
    coming.then(resolve).finally(() => signal.removeEventListener('abort', stop));
  });
}

/** What the next claim tells of the clips, and the usage event. Answers whether a free list can be made from them. */
export function noteListing(job: HighlightsJob, listing: ViewerClipsListing, answer: FinishedListing): boolean {
  const isDone = answer.listing === 'done';
  const isFree = isDone && answer.free;
  const clipsPerHour = isDone ? Math.round(answer.clipsPerHour * 100) / 100 : null;
  job.aiWhy = isFree ? null : isDone ? 'few-clips' : answer.why;
  job.listed = { ms: Math.min(3_600_000, Math.round(answer.ms)), pages: answer.pages, clipsPerHour };
  if (!listing.isReported) {
    listing.isReported = true;
    job.shop.report(job.vod.key, {
      name: 'highlights_listed',
      free: isFree,
      clipsPerHour,
      clips: isDone ? answer.clips : null,
      seconds: Math.round(answer.ms / 100) / 10,
      pages: answer.pages,
      why: job.aiWhy,
    });
  }
  return isFree;
}

interface ClipsListWish {
  readonly rough?: true;
  readonly more?: boolean;
}

/** A list made from the clips. */
export async function askClipsList(job: HighlightsJob, wish: ClipsListWish, signal: AbortSignal): Promise<ClipsAnswer> {
  const { shop, vod } = job;
  const body = { channel: vod.channel.slice(0, 100), ...wish };
  for (;;) {
    const answer = await shop.api.clips(vod.key, body, signal);
    if (answer.answer !== 'listing') return answer;
    showChecking(job, answer.progress);
    await sleep(shop.waits.listing, undefined, { signal });
  }
}
