import { clipEnd, type Playing, sourceEnd } from '../project/time.ts';
import { MIN_GAP } from './segments.ts';

/** Files round the times of their pictures. */
export const ROUNDING = 0.001;

/** Where an item's file is cut off at its end; nowhere, when another item goes on from there, as halves of a split do. */
export function cutAfter<Item extends Playing & { mediaId: string }>(
  item: Item,
  items: readonly Item[],
): number | undefined {
  const end = sourceEnd(item);
  const follows = ({ mediaId, start, in: begin }: Item) =>
    mediaId === item.mediaId && Math.abs(start - clipEnd(item)) <= MIN_GAP && Math.abs(begin - end) <= MIN_GAP;
  return items.some(follows) ? undefined : end;
}

/**
 * Up to where a file is read for frames so far apart, the last of which is at a time of it. Each frame shows the picture
 * that is nearest, which may come a little later: what does so behind a cut was never seen.
 */
export const sourceStop = (lastFrame: number, apart: number, cut: number | undefined) =>
  cut === undefined ? lastFrame + apart : Math.min(lastFrame + ROUNDING, cut);
