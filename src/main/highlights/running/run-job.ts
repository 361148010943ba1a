/*
 * Takes a job from the question about its allowance to its last state, and then clears away what
 * it kept on disk. Whatever goes wrong on the way lands in one catch, which tells the service
 * first and the user second. Stopping and signing out wait for this promise through `job.running`,
 * so the cleanup is part of what they wait for.
 */
import { rm } from 'node:fs/promises';
import { SiteBusyError, SiteError, SiteUnreachableError } from '../../vods/fetching/site-errors.ts';
import { ServiceRefusedError, ServiceUnreachableError, SignedOutError } from '../client/service-errors.ts';
import { FfmpegError } from '../decoding/ffmpeg-end.ts';
import { VodStillStreamingError } from '../decoding/vod-segments.ts';
import { HearingFailedError, WrongLengthError } from '../finding/errors.ts';
import { tellServiceFailed } from '../finding/hand-back.ts';
import { askAllowance } from '../job/allowance.ts';
import { errorText } from '../job/error-text.ts';
import { dropHold } from '../job/hold.ts';
import { type HighlightsJob, logLine } from '../job/job.ts';
import { publishState } from '../job/publish-state.ts';
import { followJob } from './follow-job.ts';

/** Works at a job until it has its end, and cleans up behind it. Never fails. */
export async function runJob(job: HighlightsJob) {
  try {
    if (await askAllowance(job)) await followJob(job);
    else publishState(job, { phase: 'off' });
  } catch (error) {
    await tellServiceFailed(job, error);
    showFailure(job, error);
  }
  dropHold(job);
  await job.keptPictures.catch(() => {});
  const { folder } = job;
  // Cleared before the removal is awaited, so nobody finds a path that is about to vanish.
  // stopHighlights holds a job only while it has a folder.
  Object.assign(job, { folder: null, kept: null });
  if (folder) await rm(folder, { recursive: true, force: true }).catch(() => {});
  logSummary(job);
}

function showFailure(job: HighlightsJob, error: unknown) {
  const { hours, ended } = job;
  if (ended === 'signed-out' || error instanceof SignedOutError || error instanceof VodStillStreamingError) {
    return publishState(job, { phase: 'off' });
  }
  // An abort arrives here as an ordinary error, so `ended` is looked at before the error is
  // sorted. Otherwise a stop by the user would show as a failure.
  if (ended === 'stopped') return publishState(job, { phase: 'stopped', hours });
  const failure = failureOf(error);
  logLine(job, `failed (${failure}): ${errorText(error)}`);
  if (!EXPECTED.some((kind) => error instanceof kind)) console.warn(`[highlights] ${job.vod.key}:`, error);
  publishState(job, { phase: 'failed', failure, hours });
}

/** Their text says it all. */
const EXPECTED = [SiteBusyError, ServiceRefusedError, FfmpegError, HearingFailedError, WrongLengthError];

/**
 * Unreachable sites are sorted out before the general SiteError, which means 'gone'. Whatever
 * matches neither, such as a busy site, is an 'error'.
 */
function failureOf(error: unknown) {
  if (error instanceof ServiceUnreachableError || error instanceof SiteUnreachableError) return 'offline';
  return error instanceof SiteError ? 'gone' : 'error';
}

const megabytes = (bytes: number) => (bytes / 1e6).toFixed(1);

function logSummary(job: HighlightsJob) {
  const { claimedAt, startedAt, sentBefore, fetchedBytes, parts, words } = job.stats;
  if (claimedAt === null) return;
  const phase = job.captionsWait ? 'done, its list waiting for captions' : job.state.phase;
  // The shop counts its sent bytes in one running total, so the value from the start of the job is
  // taken off.
  const sent = job.shop.api.sent() - sentBefore;
  const seconds = Math.round((Date.now() - startedAt) / 1000);
  logLine(
    job,
    `${phase}, ${parts} parts, ${words} words, ${megabytes(fetchedBytes)} MB fetched, ${megabytes(sent)} MB sent, ${seconds} s`,
  );
}
