import { CAPTIONS_WAITED } from '../../shared/highlights/limits.ts';
import type { VodStrip } from '../../shared/highlights/vod-pictures.ts';
import type { HighlightsKey, VodId } from '../../shared/links/vod-ids.ts';
import { pushEvent } from '../core/push-event.ts';
import { wantedOrder } from './captions/caption-wishes.ts';
import type { HighlightsJob } from './job/job.ts';
import { createPictureMaker } from './pictures/picture-maker.ts';
import { vodCapturePlaylist } from './vod-for-highlights.ts';

export const pictureMaker = createPictureMaker({
  publish: (key, pictures) => pushEvent('highlightsPicturesChanged', { key, pictures }),
  missed: (key, missed) => pushEvent('highlightsPicturesChanged', { key, pictures: [], missed }),
});

/** The VODs whose highlights the page shows. */
const watched = new Set<HighlightsKey>();
/** Those whose first pictures are on their way while their captions are written. */
const firstAsked = new Set<HighlightsKey>();

export const watchPictures = (key: HighlightsKey) => void watched.add(key);

/** The page tells what it shows: those pictures come first, and then all others. */
export function wantPictures(vodId: VodId, times: readonly number[], job: HighlightsJob | undefined) {
  const vod = vodCapturePlaylist(vodId);
  if (!vod) return;
  if (times.length > 0) watched.add(vod.key);
  else {
    watched.delete(vod.key);
    firstAsked.delete(vod.key);
  }
  const order = times.length > 0 && job ? wantedOrder(job) : null;
  pictureMaker.want(vod, order?.map(({ time }) => time) ?? times);
}

/** While a list waits for its captions, its pictures can be made. */
export function askFirstPictures(job: HighlightsJob, vodId: VodId | null) {
  const { key } = job.vod;
  if (!job.captionsWait) {
    firstAsked.delete(key);
    return;
  }
  const vod = vodId && vodCapturePlaylist(vodId);
  const order = wantedOrder(job) ?? [];
  if (firstAsked.has(key) || !watched.has(key) || !vod || order.length === 0) return;
  firstAsked.add(key);
  pictureMaker.want(
    vod,
    order.slice(0, CAPTIONS_WAITED).map(({ time }) => time),
  );
}

/** Null when it can't be made. */
export async function stripOf(vodId: VodId, from: number, to: number): Promise<VodStrip | null> {
  const vod = vodCapturePlaylist(vodId);
  try {
    return vod && (await pictureMaker.strip(vod, Math.max(0, from), to));
  } catch (error) {
    console.warn("[highlights] a strip's pictures couldn't be made", error);
    return null;
  }
}
