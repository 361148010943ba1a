import type { SendOrder } from '../../../shared/highlights/service-answers.ts';
import { stretchOf, type VodSegments } from '../decoding/vod-segments.ts';
import { errorText } from '../job/error-text.ts';
import { type HighlightsJob, logLine } from '../job/job.ts';
import { spokenLanguage } from '../job/languages.ts';

/** Which part of the VOD this computer works on: what the service says, and of a VOD that grows what there is now. */
export function applyOrder(job: HighlightsJob, { from, until, language }: SendOrder) {
  job.language = spokenLanguage(language) ?? job.language;
  const end = until ?? (job.vod.growing && from === undefined ? job.vod.seconds : null);
  const next = from === undefined && end === null ? null : { from: from ?? 0, until: end };
  if (next?.from === job.stretch?.from && next?.until === job.stretch?.until) return;
  Object.assign(job, { stretch: next, segments: null, kept: null, soundEnd: null });
}

export function stretchSeconds({ stretch, vod }: HighlightsJob): number {
  return (stretch?.until ?? vod.seconds) - (stretch?.from ?? 0);
}

/** What the stretch consists of, read once. */
export async function stretchSegments(job: HighlightsJob): Promise<VodSegments> {
  job.segments ??= await readStretch(job);
  return job.segments;
}

export async function readStretch({ shop, vod, stretch, controller }: HighlightsJob): Promise<VodSegments> {
  if (!vod.source) throw new Error("the VOD can't be fetched here");
  const segments = await shop.media.readSegments(vod.source, vod.growing, controller.signal);
  return stretch ? stretchOf(segments, stretch.from, stretch.until) : segments;
}

/** Its addresses have expired: looks for new ones, once for each job. Answers whether there are any. */
export async function lookVodUpAgain(job: HighlightsJob, error: unknown): Promise<boolean> {
  const { vod, shop, controller } = job;
  if (job.lookedAgain || !vod.source) return false;
  job.lookedAgain = true;
  logLine(job, `${errorText(error)}; looking the VOD up again`);
  try {
    const source = await shop.lookAgain(vod, controller.signal);
    if (source?.kind !== vod.source.kind || source.height !== vod.source.height) {
      logLine(job, 'looked up again, but not as it was');
      return false;
    }
    Object.assign(job, { vod: { ...job.vod, source }, segments: null });
    logLine(job, 'looked up again; going on with its new addresses');
    return true;
  } catch (failure) {
    controller.signal.throwIfAborted();
    logLine(job, `it couldn't be looked up again (${errorText(failure)})`);
    return false;
  }
}
