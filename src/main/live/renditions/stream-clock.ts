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

  return (listed: readonly ListedSegment[]): Timed[] => {
    const anchor = listed.findLastIndex(({ number }) => starts.has(number));
    const lengthBefore = listed.slice(0, Math.max(0, anchor)).reduce(addLength, 0);
    let start =
      (starts.get(listed[anchor]?.number ?? Number.NaN) ?? now() - listed.reduce(addLength, 0)) - lengthBefore;
    return listed.map((segment) => {
      const timed = { ...segment, start: segment.start ?? start };
      if (segment.start === null) remember(segment.number, start);
      start += segment.duration * 1000;
      return timed;
    });
  };

  function remember(number: number, start: number) {
    starts.delete(number);
    starts.set(number, start);
    const [oldest] = starts.keys();
    if (starts.size > REMEMBERED && oldest !== undefined) starts.delete(oldest);
  }
}
export type StreamClock = ReturnType<typeof createStreamClock>;

const addLength = (sum: number, { duration }: ListedSegment) => sum + duration * 1000;
