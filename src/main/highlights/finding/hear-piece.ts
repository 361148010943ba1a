/*
 * Turns one piece of sound into words, with two loops around the speech model. The inner one
 * repeats a failed hearing a few times with a pause between; the outer one starts afresh when only
 * this piece was aborted, which `job.piece` lets other code do.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import type { CaptionWord } from '../../../shared/project/caption.ts';
import { errorText } from '../job/error-text.ts';
import { untilNotHeld } from '../job/hold.ts';
import type { HighlightsJob } from '../job/job.ts';
import { languageOf } from '../job/languages.ts';
import type { Speech } from '../job/workshop.ts';
import { HearingFailedError } from './errors.ts';

const TRIES = 3;

/** A piece that is cut off by a hold is heard again once the job goes on: that is no failure. */
export async function hearPiece(
  job: HighlightsJob,
  speech: Speech,
  samples: Int16Array,
  signal: AbortSignal,
  onStart: () => void,
): Promise<readonly CaptionWord[]> {
  for (;;) {
    await untilNotHeld(job);
    const piece = new AbortController();
    job.piece = piece;
    try {
      return await hearWithRetries(job, speech, samples, AbortSignal.any([signal, piece.signal]), onStart);
    } catch (error) {
      // Only an abort of the piece alone leads to another round; an aborted `signal` or a real
      // failure goes to the caller.
      if (signal.aborted || !piece.signal.aborted) throw error;
    } finally {
      job.piece = null;
    }
  }
}

async function hearWithRetries(
  job: HighlightsJob,
  speech: Speech,
  samples: Int16Array,
  signal: AbortSignal,
  onStart: () => void,
) {
  for (let tries = 1; ; tries += 1) {
    try {
      return await speech.hear(samples, signal, languageOf(job), onStart);
    } catch (error) {
      // An abort also makes `hear` fail; it is thrown as such here, so that it doesn't use up a
      // try or become a HearingFailedError.
      signal.throwIfAborted();
      if (tries === TRIES) throw new HearingFailedError(`a piece couldn't be heard: ${errorText(error)}`);
      console.warn("[highlights] a piece couldn't be heard; trying again", error);
      await sleep(job.shop.waits.hearAgain, undefined, { signal });
    }
  }
}
