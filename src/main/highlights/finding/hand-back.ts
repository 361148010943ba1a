/*
 * Tells the service that this computer can't prepare a VOD, in one of two ways. `handBack` is for
 * errors that another computer might not meet: when the service agrees, the job stays alive and
 * follows the work from outside. `tellServiceFailed` reports that nothing will come from here.
 * Both turn the error into a short reason, do nothing for a job that has ended, and log their own
 * failures instead of throwing them, so the first error stays the one that counts.
 */
import type { FailedWhy, HandBackWhy } from '../../../shared/highlights/service-requests.ts';
import { SiteBusyError, SiteError, SiteUnreachableError } from '../../vods/fetching/site-errors.ts';
import { ServiceUnreachableError, SignedOutError } from '../client/service-errors.ts';
import { FfmpegError } from '../decoding/ffmpeg-end.ts';
import { VodStillStreamingError } from '../decoding/vod-segments.ts';
import { hoursOf } from '../job/allowance.ts';
import { errorText } from '../job/error-text.ts';
import { type HighlightsJob, logLine } from '../job/job.ts';
import { showFinding } from '../job/publish-state.ts';
import { HearingFailedError } from './errors.ts';
import { removeLastRun } from './send-parts.ts';

/** Why another computer may fare better; null when none would. */
function handBackWhy(error: unknown): HandBackWhy | null {
  // Without a status there is no refusal to report, so the answer is null and the caller throws
  // the error on.
  if (error instanceof SiteError) return error.status === null ? null : 'site-refused';
  if (error instanceof SiteBusyError) return 'site-busy';
  if (error instanceof SiteUnreachableError) return 'site-unreachable';
  return error instanceof FfmpegError || error instanceof HearingFailedError ? 'tools' : null;
}

/**
 * The request ends with the job, or after `waits.handBack` when the service doesn't answer.
 */
const limited = ({ controller, shop }: HighlightsJob) =>
  AbortSignal.any([controller.signal, AbortSignal.timeout(shop.waits.handBack)]);

const isEnded = ({ controller, ended }: HighlightsJob) => controller.signal.aborted || ended !== null;

/** Lets the service find somebody else for the VOD. Answers whether it goes on without this computer. */
export async function handBack(job: HighlightsJob, error: unknown): Promise<boolean> {
  const why = handBackWhy(error);
  if (!why || isEnded(job)) return false;
  logLine(job, `couldn't prepare it here (${errorText(error)}); handing it back`);
  try {
    const answer = await job.shop.api.handBack(job.vod.key, why, limited(job));
    // False makes `claimAndSend` throw the first error again, so the job fails as if nothing had
    // been tried.
    if (answer.answer !== 'wait') {
      logLine(job, `couldn't hand it back (${answer.because})`);
      return false;
    }
    logLine(job, 'handed back; following it');
    // The error is kept on the job, as the caller swallows it once this answers true.
    job.handedBack = error;
    job.elsewhere = true;
    await removeLastRun(job);
    showFinding(job, answer.progress);
    return true;
  } catch (failure) {
    if (!job.controller.signal.aborted) logLine(job, `couldn't hand it back (${errorText(failure)})`);
    return false;
  }
}

const KEPT_QUIET = [SignedOutError, VodStillStreamingError, ServiceUnreachableError];

/** The service waits for this computer, which won't come. */
export async function tellServiceFailed(job: HighlightsJob, error: unknown) {
  // `toldToSend` is set once a claim was answered with 'send'; before that the service expects
  // nothing from here.
  if (!job.toldToSend || isEnded(job) || KEPT_QUIET.some((kind) => error instanceof kind)) return;
  try {
    const answer = await job.shop.api.failed(job.vod.key, failedWhy(error), limited(job));
    if (!answer) return;
    job.hours = hoursOf(answer.allowance);
    logLine(job, `told Strovia's server it couldn't (${answer.answer})`);
  } catch (failure) {
    logLine(job, `couldn't tell Strovia's server (${errorText(failure)})`);
  }
}

function failedWhy(error: unknown): FailedWhy {
  if (error instanceof SiteError) return 'gone';
  return error instanceof SiteUnreachableError ? 'offline' : 'error';
}
