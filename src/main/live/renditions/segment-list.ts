import type { ListedSegment } from './live-playlist.ts';

/** A segment as we know it, for as long as somebody may want it. */
export interface StreamSegment extends ListedSegment {
  /** Our own count, without a hole. */
  readonly place: number;
  /** On the stream's clock, in epoch ms: the time of its first picture. */
  readonly start: number;
  /** How many breaks of the timestamps came before it, its own among them. */
  readonly breaks: number;
}

type Timed = ListedSegment & { readonly start: number };

/** A site may write the same time a little differently. */
const SAME_TIME_MS = 1000;

/** The site counts anew when the streamer's encoder reconnects: only number and time together tell a segment. */
const isSame = (known: Timed, listed: Timed) =>
  known.number === listed.number && Math.abs(known.start - listed.start) < SAME_TIME_MS;

/** What the playlist lists beyond the segments that are known. */
export function newSegments(known: readonly StreamSegment[], listed: readonly Timed[]): StreamSegment[] {
  const last = known.at(-1);
  const at = last ? listed.findIndex((segment) => isSame(last, segment)) : -1;
  // One of the site's servers may still answer an older playlist than another did before.
  const isOlder = last && at < 0 && (listed.at(-1)?.start ?? 0) <= last.start;
  if (isOlder) return [];
  let { place, breaks } = last ?? { place: -1, breaks: 0 };
  return listed.slice(at + 1).map((segment, index) => {
    // Where we have missed some, the player must not take the next one for a neighbour.
    const afterBreak = segment.afterBreak || (index === 0 && last !== undefined && at < 0);
    place += 1;
    if (afterBreak) breaks += 1;
    return { ...segment, afterBreak, place, breaks };
  });
}
