import type { ListedSegment } from './live-playlist.ts';

type Timed = ListedSegment & { readonly start: number };

/** So many numbers are remembered: a few minutes. */
const REMEMBERED = 200;

/**
 * Gives a stream's segments their times where the site tells none. All qualities share one clock, by the numbers that
 * they have in common: with a clock for each, a clip would lie beside what was seen.
 */
export function createStreamClock(now = Date.now) {
  const starts = new Map<number, number>();
  let latest = { number: -1, end: Number.NEGATIVE_INFINITY };

  return (listed: readonly ListedSegment[]): Timed[] => {
    let start = knownStart(listed) ?? Math.max(latest.end, now() - listed.reduce(addLength, 0));
    return listed.map((segment) => {
      const timed = { ...segment, start: segment.start ?? start };
      if (segment.start === null) remember(segment, start);
      start += segment.duration * 1000;
      return timed;
    });
  };

  /** When the first one begins, by those that are known; null where the site has begun to count anew. */
  function knownStart(listed: readonly ListedSegment[]): number | null {
    // A server that is merely behind has most of its list in common with the others.
    if ((listed.at(-1)?.number ?? 0) + listed.length < latest.number) return null;
    let before = 0;
    const found = listed.flatMap(({ number, duration }) => {
      const start = starts.get(number);
      const first = start === undefined ? [] : start - before;
      before += duration * 1000;
      return first;
    });
    // Some numbers may still have their time of the count before.
    return found.length > 0 ? Math.max(...found) : null;
  }

  function remember({ number, duration }: ListedSegment, start: number) {
    const end = start + duration * 1000;
    if (end > latest.end) latest = { number, end };
    starts.delete(number);
    starts.set(number, start);
    const [oldest] = starts.keys();
    if (starts.size > REMEMBERED && oldest !== undefined) starts.delete(oldest);
  }
}
export type StreamClock = ReturnType<typeof createStreamClock>;

const addLength = (sum: number, { duration }: ListedSegment) => sum + duration * 1000;
