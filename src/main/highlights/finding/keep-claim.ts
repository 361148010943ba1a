import { setTimeout as sleep } from 'node:timers/promises';
import type { JobStateAnswer, MoreAnswer } from '../../../shared/highlights/service-answers.ts';
import type { Claim } from '../../../shared/highlights/service-requests.ts';
import { SignedOutError } from '../client/service-errors.ts';
import { untilNotHeld } from '../job/hold.ts';
import type { HighlightsJob } from '../job/job.ts';
import { spokenLanguage } from '../job/languages.ts';
import { PreparedElsewhereError } from './errors.ts';

/** The work that goes on at a VOD, also behind a list that is there already; null when there is none. */
export function workOf(answer: JobStateAnswer): MoreAnswer | null {
  if (answer.phase === 'none' || answer.phase === 'failed') return null;
  return answer.phase === 'done' ? (answer.more ?? null) : answer;
}

interface ClaimCheck {
  readonly claim: Claim;
  readonly signal: AbortSignal;
  /** How far the service is. */
  readonly onProgress: (progress: number) => void;
}

/** Tells the service now and then that this computer is at it. Fails once that isn't so any longer. */
export async function keepClaim(job: HighlightsJob, check: ClaimCheck): Promise<never> {
  for (;;) {
    await sleep(job.shop.waits.keep, undefined, { signal: check.signal });
    await untilNotHeld(job);
    try {
      await checkClaim(job, check);
    } catch (error) {
      check.signal.throwIfAborted();
      if (error instanceof PreparedElsewhereError || error instanceof SignedOutError) throw error;
    }
  }
}

async function checkClaim(job: HighlightsJob, { claim, signal, onProgress }: ClaimCheck) {
  const { vod, shop } = job;
  const { api } = shop;
  const work = workOf(await api.state(vod.key, signal));
  if (!work) throw new PreparedElsewhereError('nothing is to be prepared any more');
  job.language = spokenLanguage(work.send?.language) ?? job.language;
  if (work.open) {
    const { answer } = await api.claim(vod.key, claim, signal);
    if (answer !== 'send') throw new PreparedElsewhereError(`the claim was answered "${answer}"`);
  } else if (!work.send) {
    throw new PreparedElsewhereError('another computer sends the VOD');
  }
  onProgress(work.progress);
}
