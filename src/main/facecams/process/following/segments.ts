import { type CamSet, type Hints, isSameSet, steadyThroughout } from './hints.ts';
import type { OnSeries } from './on-series.ts';

/** Samples from `start` up to `end`, and the cams that show there. */
interface Segment {
  readonly start: number;
  readonly end: number;
  readonly cams: CamSet;
}

/** Cuts a video where its cams change, with at most `limit` changes. */
export function stretchesFromSeries(series: readonly OnSeries[], limit: number, hints?: Hints): Segment[] {
  const length = series[0]?.length ?? 0;
  if (length === 0) return [];
  const steady = hints && steadyThroughout(hints, hints.samples.length);
  if (steady) return [{ start: 0, end: length, cams: steady }];

  const absent = new Set(hints?.absentAt);
  const sure = series.map((flags, cam) => {
    const seen = new Set(hints?.samples.filter((_, moment) => hints.layouts[moment].includes(cam)));
    return withoutGaps(
      flags.map((on, sample) => !absent.has(sample) && (on || seen.has(sample))),
      absent,
    );
  });
  return withCamsThroughout(limitLayoutChanges(sure, limit), absent);
}

/** A cam that goes and comes back was there all along, unless the streamer filled the frame meanwhile. */
function withoutGaps(flags: readonly boolean[], absent: ReadonlySet<number>): OnSeries {
  const filled = [...flags];
  let last = -1;
  for (const [sample, on] of flags.entries()) {
    if (!on) continue;
    const gap = Array.from({ length: sample - last - 1 }, (_, place) => last + 1 + place);
    if (last >= 0 && !gap.some((place) => absent.has(place))) for (const place of gap) filled[place] = true;
    last = sample;
  }
  return filled;
}

/** Inner segments without cams show those of the one before, unless the streamer filled the frame there. */
function withCamsThroughout(segments: readonly Segment[], absent: ReadonlySet<number>): Segment[] {
  const joined: Segment[] = [];
  for (const [place, segment] of segments.entries()) {
    const isInner = place > 0 && place < segments.length - 1;
    const isFull = [...absent].some((sample) => sample >= segment.start && sample < segment.end);
    const before = joined.findLast(({ cams }) => cams.length > 0)?.cams ?? [];
    const cams = segment.cams.length === 0 && isInner && !isFull ? before : segment.cams;
    const last = joined.at(-1);
    if (last && isSameSet(last.cams, cams)) joined[joined.length - 1] = { ...last, end: segment.end };
    else joined.push({ ...segment, cams });
  }
  return joined;
}

/** The segments between changes; while there are too many, the shortest joins a neighbour. */
function limitLayoutChanges(series: readonly OnSeries[], limit: number): Segment[] {
  const length = series[0]?.length ?? 0;
  const segmentOf = (start: number, end: number): Segment => ({ start, end, cams: usualCams(series, start, end) });
  const joinEqual = (segments: readonly Segment[]): Segment[] => {
    const joined: Segment[] = [];
    for (const segment of segments) {
      const last = joined.at(-1);
      if (last && isSameSet(last.cams, segment.cams)) joined[joined.length - 1] = segmentOf(last.start, segment.end);
      else joined.push(segment);
    }
    return joined;
  };

  const cuts = Array.from({ length: length + 1 }, (_, sample) => sample).filter(
    (sample) => sample === 0 || sample === length || series.some((flags) => flags[sample] !== flags[sample - 1]),
  );
  let segments = joinEqual(cuts.slice(1).map((end, place) => segmentOf(cuts[place], end)));
  while (segments.length > limit + 1 && segments.length > 1) {
    const lengths = segments.map(({ start, end }) => end - start);
    const shortest = lengths.indexOf(Math.min(...lengths));
    const first = Math.max(0, shortest - 1);
    const merged = segmentOf(segments[first].start, segments[first + 1].end);
    segments = joinEqual(segments.toSpliced(first, 2, merged));
  }
  return segments;
}

/** The cams that show for more than half of the time. */
const usualCams = (series: readonly OnSeries[], start: number, end: number): CamSet =>
  series.flatMap((flags, cam) => {
    const on = flags.slice(start, end).filter(Boolean).length;
    return 2 * on > end - start ? [cam] : [];
  });
