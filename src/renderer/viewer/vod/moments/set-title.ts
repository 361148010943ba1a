import type { VodMoment } from './vod-moment.ts';
import type { VodMoments } from './vod-moments.ts';

/** A saved moment goes by its clip's note. */
export function setTitle(vodMoments: VodMoments, { id, clipId }: VodMoment, title: string) {
  if (!clipId) vodMoments.change(id, { title: title.trim() ? title : '' });
  else strovia.setClipNote([clipId], title).catch((error) => console.error('[vod] a title was not kept', error));
}
