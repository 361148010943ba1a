/*
 * Gets one caption from the service, spending as little as it can. It first asks with the picture
 * made beforehand, if there is one, or with none, and only when that falls short fetches material
 * from the VOD itself. An answer may be a caption still being written, so `finished` polls until
 * it is settled, and `captionOf` turns it into the record that is kept.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import type { CaptionChoice } from '../../../shared/highlights/caption-choice.ts';
import type { CaptionAnswer } from '../../../shared/highlights/service-answers.ts';
import type { HighlightsJob } from '../job/job.ts';
import type { JobCaptions, KeptCaption } from '../job/job-captions.ts';
import { captionMaterial } from './caption-pictures.ts';
import { captionOf } from './caption-records.ts';

const LOOK_AGAIN_MS = 1000;

interface CaptionRequest {
  readonly place: number;
  readonly choice: CaptionChoice;
  readonly signal: AbortSignal;
}

/** Has the service write a caption, and shows it the highlight when it wants that. */
export async function askCaption(
  job: HighlightsJob,
  captions: JobCaptions,
  { place, choice, signal }: CaptionRequest,
): Promise<KeptCaption> {
  const { api } = job.shop;
  const { key, source } = job.vod;
  const highlight = captions.highlights[place];
  if (!highlight) return { status: 'failed' };
  const ask = { highlight: place, time: highlight.time, ...choice };
  const wasDone = captions.list[place]?.status === 'done';
  // A finished caption that is asked for again goes without its picture at first.
  const kept = wasDone ? null : ((await captions.pictures.get(place)) ?? null);
  // Read anew at each call, since a limit may be set while this request waits.
  const limit = () => captions.limited && { status: 'limit' as const, limit: captions.limited.limit };

  async function askWithOwnPicture(): Promise<CaptionAnswer> {
    if (!highlight) return { phase: 'failed' };
    const { picture, words } = await captionMaterial(job, captions, highlight, signal);
    const answer = await api.askCaption(key, { ...ask, ...(words && { words }) }, picture, signal);
    // Wanting a picture even after getting one counts as failed, so this can't go round in
    // circles.
    return answer === 'picture_needed' ? { phase: 'failed' } : answer;
  }
  async function finished(first: CaptionAnswer): Promise<CaptionAnswer> {
    let answer = first;
    while (answer.phase === 'captioning') {
      // An abort rejects the sleep, which ends the polling too.
      await sleep(LOOK_AGAIN_MS, undefined, { signal });
      answer = await api.caption(answer.id, signal);
    }
    return answer;
  }

  let answer = await api.askCaption(key, ask, kept, signal);
  const grace = captions.graceUntil - Date.now();
  if (answer === 'picture_needed' && !kept && grace > 0) {
    // Whoever prepared the VOD may still be sending its pictures.
    await sleep(grace, undefined, { signal });
    answer = await api.askCaption(key, ask, null, signal);
  }
  if (answer === 'picture_needed') {
    // A limit comes first. A kept picture that didn't help means failure, and without a source
    // there is nothing to make another from; null means going on.
    const none = limit() ?? (kept ? { status: 'failed' as const } : source ? null : { status: 'off' as const });
    return none ?? captionOf(await finished(await askWithOwnPicture()), choice);
  }
  const written = await finished(answer);
  // Perhaps it only lacked a picture.
  if (written.phase !== 'failed' || kept || wasDone || !source) return captionOf(written, choice);
  return limit() ?? captionOf(await finished(await askWithOwnPicture()), choice);
}
