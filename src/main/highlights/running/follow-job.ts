/*
 * Drives one highlights job by asking the service for the VOD's state again and again and doing
 * what the answer calls for. A round may show a list, make an offer, claim work and send it, send
 * pictures, or just show progress. It then ends the job, asks again at once or waits first. What
 * has to outlast a round, such as refusals, a restart or a hand-back, is kept on the job, and the
 * order of the checks in a round decides which one wins.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { MIN_VOD_SECONDS } from '../../../shared/highlights/limits.ts';
import { findingProgress } from '../../../shared/highlights/progress.ts';
import type { HighlightList, JobStateAnswer } from '../../../shared/highlights/service-answers.ts';
import { ensureCaptions, showList } from '../captions/show-list.ts';
import { claimAndSend } from '../finding/claim-and-send.ts';
import { workOf } from '../finding/keep-claim.ts';
import { sendPictures } from '../finding/send-pictures.ts';
import { applyOrder } from '../finding/stretch.ts';
import { untilNotHeld } from '../job/hold.ts';
import { type HighlightsJob, logLine } from '../job/job.ts';
import { offerOfRest, publishState, showFinding } from '../job/publish-state.ts';
import { showFreeList, tryFreeList } from '../offers/free-lists.ts';
import { grewEnough, grewSinceList } from '../offers/growth.ts';
import { offerFinding, offerOfAll, showOffer } from '../offers/offer-finding.ts';

/** What a round of the job comes to: it has its end, or looks again, at once or after a while. */
type Round = 'end' | 'again' | { readonly afterMs: number };

const MOST_REFUSED_ROUNDS = 3;

/** Looks where the VOD stands with the service, and does what that asks for, until there is nothing more to do. */
export async function followJob(job: HighlightsJob) {
  const { api } = job.shop;
  const { signal } = job.controller;
  for (let isFirst = true; ; isFirst = false) {
    await untilNotHeld(job);
    const answer = await api.state(job.vod.key, signal, isFirst);
    const round = await takeRound(job, answer);
    if (round === 'end') return;
    // The job's signal also ends the wait, by making the sleep reject.
    if (round !== 'again') await sleep(round.afterMs, undefined, { signal });
  }
}

async function takeRound(job: HighlightsJob, answer: JobStateAnswer): Promise<Round> {
  const { follow, own } = job.shop.waits;
  if (answer.phase === 'done') {
    // With more set, the list isn't complete: it counts as covered, and the round goes on to the
    // remaining work.
    if (!answer.more) return takeList(job, answer.result, answer.again === true);
    job.covered = answer.result;
    ensureCaptions(job);
  }
  const work = workOf(answer);
  if (work?.send) applyOrder(job, work.send);
  // After a hand-back this job takes no new work, so this stands before the checks that could
  // claim some.
  if (job.handedBack !== null) return afterHandBack(job, answer);
  if (answer.phase === 'failed') {
    // The first failure is noted and the round goes on, so the work can be claimed once more. A
    // second one ends the job with an error.
    if (job.restarted) throw new Error("Strovia's server couldn't make them, twice");
    job.restarted = true;
  }

  const isNone = answer.phase === 'none';
  const found = isNone && answer.found === true;
  // Nobody asked for this VOD yet, so the round ends with an offer, or with off when the VOD is
  // too short, and claims nothing.
  if (isNone && !job.asked && (job.vod.source || found)) {
    if (job.vod.seconds < MIN_VOD_SECONDS) publishState(job, { phase: 'off' });
    else if (found) showOffer(job, { ...offerOfAll(job), way: 'saved' });
    else await offerFinding(job);
    return 'end';
  }
  if (job.stoppedHere) {
    publishState(job, { phase: 'stopped', hours: job.hours });
    return 'end';
  }
  if (isNone && !job.freeTried && job.vod.source) {
    const tried = await tryFreeList(job);
    if (tried === 'done') return 'end';
    if (tried === 'wait') return { afterMs: follow };
    if (job.sawFree && tried !== 'limit') {
      job.asked = false;
      showOffer(job, offerOfAll(job));
      return 'end';
    }
  }

  // Work that doesn't exist, is open or still wants parts is claimed. Pictures get their turn
  // below, once no parts are wanted.
  if (!work || work.open || (work.send?.parts.length ?? 0) > 0) {
    if (!job.vod.source && !found) {
      publishState(job, { phase: 'off' });
      return 'end';
    }
    return claimRound(job, found);
  }
  if (work.send && work.send.pictures.length > 0) {
    const isTaken = await sendPictures(job, work.send.pictures);
    job.refusedRounds = isTaken ? 0 : job.refusedRounds + 1;
    return nextRound(job);
  }
  // Work that exists but asks nothing of this job is being done elsewhere, so the job just follows
  // its progress.
  if (!work.send) {
    job.elsewhere = true;
    showFinding(job, work.progress);
    return { afterMs: follow };
  }
  // Everything asked for has been sent, so fetching and hearing count as complete and only the
  // service's progress still moves.
  showFinding(job, findingProgress({ fetched: 1, heard: 1 }, work.progress));
  return { afterMs: own };
}

async function claimRound(job: HighlightsJob, found: boolean): Promise<Round> {
  const outcome = await claimAndSend(job, found);
  if (outcome === 'stop') return 'end';
  return outcome === 'wait' ? { afterMs: job.shop.waits.follow } : nextRound(job);
}

/** A service that takes nothing of what it asks for would be sent the same for ever. */
function nextRound(job: HighlightsJob): Round {
  // The first and second refusal in a row wait before the next try; the third throws. Pictures
  // that are taken set the count back to 0.
  if (job.refusedRounds === 0) return 'again';
  if (job.refusedRounds >= MOST_REFUSED_ROUNDS) {
    throw new Error(`Strovia's server took nothing, ${job.refusedRounds} times in a row`);
  }
  return { afterMs: job.shop.waits.follow };
}

/** The service has a whole list. The VOD may have grown beyond it. */
async function takeList(job: HighlightsJob, list: HighlightList, again: boolean): Promise<Round> {
  if (!job.asked) job.shop.stopped.delete(job.vod.key);
  if (list.finder === 'audience') {
    await showFreeList(job, list, again);
    return 'end';
  }
  // The list is final if more was already asked for, if there is no source to read from, or if the
  // VOD hasn't grown since.
  if (job.askedMore || !job.vod.source || !grewSinceList(job.vod, list)) {
    showList(job, list);
    return 'end';
  }
  // Growth that nobody asked about is offered next to the list instead of being claimed.
  const isOffered = !job.asked && grewEnough(job.vod, list);
  if (isOffered) job.offer = offerOfRest(job, list);
  if (isOffered || job.stoppedHere) {
    showList(job, list);
    return 'end';
  }
  // Set before the claim, so the next complete list is shown as it is, even if the VOD grows on
  // meanwhile.
  job.askedMore = true;
  job.covered = list;
  ensureCaptions(job);
  return claimRound(job, false);
}

function afterHandBack(job: HighlightsJob, answer: JobStateAnswer): Round {
  if (answer.phase === 'failed') throw new Error("handed back, and Strovia's server couldn't make them");
  const work = workOf(answer);
  if (!work || work.open) {
    logLine(job, 'handed back, and nobody else carries it on now');
    // Nobody carries the work on, so the error that led to the hand-back becomes the job's own
    // end.
    throw job.handedBack;
  }
  showFinding(job, work.progress);
  return { afterMs: job.shop.waits.follow };
}
