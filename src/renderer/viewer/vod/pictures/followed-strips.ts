import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import { storeOf } from '../../../stores/store.ts';
import { keepStrip, stripCovers, stripsOf } from './vod-strips.ts';

/** More of the VOD on both sides, for the next small move. */
const ROOM = 30;

interface Stretch {
  readonly from: number;
  readonly to: number;
}

/** Pictures of the stretches that the close-up line shows. Each is asked for once, whatever comes back. */
export function followedStrips(vodId: VodId, key: HighlightsKey) {
  const shown = storeOf(stripsOf(key));
  const asked: Stretch[] = [];
  /** What the line shows by now, while another stretch is still being asked for. */
  let next: Stretch | null = null;
  let isAsking = false;

  const isMissing = ({ from, to }: Stretch) =>
    to > from &&
    !stripsOf(key).some((strip) => stripCovers(strip, from, to)) &&
    !asked.some((stretch) => stretch.from <= from && stretch.to >= to);

  async function ask(stretch: Stretch) {
    asked.push(stretch);
    try {
      const strip = await strovia.vodStrip(vodId, stretch.from, stretch.to);
      if (strip) keepStrip(key, strip);
      shown.emit(stripsOf(key));
    } catch (error) {
      console.warn("[highlights] a strip's pictures couldn't be asked", error);
    }
  }

  return {
    shown,
    want: async (from: number, to: number, duration: number) => {
      next = { from, to };
      if (isAsking) return;
      isAsking = true;
      while (next) {
        const wanted: Stretch = next;
        next = null;
        const end = wanted.to + ROOM;
        if (isMissing(wanted)) {
          await ask({ from: Math.max(0, wanted.from - ROOM), to: duration > 0 ? Math.min(duration, end) : end });
        }
      }
      isAsking = false;
    },
  };
}
