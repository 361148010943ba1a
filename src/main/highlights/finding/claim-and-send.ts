import { clamp01 } from '../../../shared/highlights/progress.ts';
import type { ClaimAnswer } from '../../../shared/highlights/service-answers.ts';
import type { Claim } from '../../../shared/highlights/service-requests.ts';
import { showList } from '../captions/show-list.ts';
import { askAllowance, hoursOf } from '../job/allowance.ts';
import { untilNotHeld } from '../job/hold.ts';
import type { HighlightsJob } from '../job/job.ts';
import { offerOfRest, publishState, showFinding, showWaiting } from '../job/publish-state.ts';
import type { Speech } from '../job/workshop.ts';
import { showRoughList } from '../offers/free-lists.ts';
import { handBack } from './hand-back.ts';
import { sendParts } from './send-parts.ts';
import { applyOrder } from './stretch.ts';

/** What comes of a claim: the job has ended, somebody else is at it, or the service may want more. */
type ClaimOutcome = 'stop' | 'wait' | 'again';

/**
 * Asks the service for the VOD's highlights, and prepares the VOD when it wants that. Only one job does so at a time.
 * `found`: there is a list already, which was made elsewhere.
 */
export async function claimAndSend(job: HighlightsJob, found: boolean): Promise<ClaimOutcome> {
  const giveBack = await job.shop.turn.take(job);
  try {
    await untilNotHeld(job);
    const speech = await pickSpeech(job, found);
    await untilNotHeld(job);
    const claim = claimOf(job, speech);
    const isOutOfReach = found && !job.vod.source;
    const answer = await job.shop.api.claim(
      job.vod.key,
      {
        ...claim,
        ...(job.upTo !== null && job.upTo < claim.seconds && { upTo: job.upTo }),
        ...(job.aiWhy && { why: job.aiWhy }),
        ...(job.listed && { listed: job.listed }),
        ...(isOutOfReach && { soFar: true }),
      },
      job.controller.signal,
    );
    return await follow(job, answer, speech, claim);
  } finally {
    giveBack();
  }
}

/** A large model that is still on its way is waited for only when the user asked, and shows. */
function pickSpeech(job: HighlightsJob, found: boolean): Promise<Speech> {
  const waits = job.asked && (!found || (job.vod.source !== null && job.vod.growing));
  let shown = -1;
  const setup = (share: number) => {
    const percent = Math.floor(clamp01(share) * 100);
    if (percent === shown) return;
    shown = percent;
    showWaiting(job, clamp01(share));
  };
  return job.shop.speech(job.controller.signal, { forClaim: true, ...(waits && { setup }) });
}

const claimOf = ({ vod: { seconds, channel, title, growing } }: HighlightsJob, { words }: Speech): Claim => ({
  seconds,
  channel: channel.slice(0, 100),
  title: title.slice(0, 300),
  words,
  ...(growing && { growing }),
});

async function follow(job: HighlightsJob, answer: ClaimAnswer, speech: Speech, claim: Claim): Promise<ClaimOutcome> {
  switch (answer.answer) {
    case 'saved':
      showList(job, answer.result);
      return 'stop';
    case 'limit':
      await showLimit(job, answer);
      return 'stop';
    case 'unavailable':
      if (job.covered) showList(job, job.covered);
      else publishState(job, { phase: 'off' });
      return 'stop';
    case 'wait':
      Object.assign(job, { asked: false, upTo: null, elsewhere: true });
      showFinding(job, answer.progress);
      return 'wait';
    case 'send': {
      Object.assign(job, { asked: false, upTo: null, toldToSend: true });
      job.stats.claimedAt ??= Date.now();
      applyOrder(job, answer.send);
      await askAllowance(job);
      const { parts, pictures } = answer.send;
      const before = job.stats.parts;
      if (parts.length > 0) {
        await sendParts(job, { parts, speech, claim, progress: answer.progress }).catch(async (error) => {
          if (!(await handBack(job, error))) throw error;
        });
      }
      // Where only pictures are wanted, their own round tells whether they are taken.
      const isForPictures = parts.length === 0 && pictures.length > 0;
      if (!isForPictures) job.refusedRounds = job.stats.parts > before ? 0 : job.refusedRounds + 1;
      return 'again';
    }
  }
}

async function showLimit(job: HighlightsJob, answer: Extract<ClaimAnswer, { answer: 'limit' }>) {
  const { limit, hoursNeeded, allowance } = answer;
  job.hours = hoursOf(allowance);
  if (job.covered && limit === 'hours') {
    job.offer = offerOfRest(job, job.covered);
    return showList(job, job.covered);
  }
  publishState(job, {
    phase: 'limit',
    limit,
    hoursNeeded: (limit === 'hours' && hoursNeeded) || null,
    hours: job.hours,
  });
  await showRoughList(job);
}
