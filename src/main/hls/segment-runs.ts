/** A piece of a stream on disk. */
export interface SegmentFile {
  readonly file: string;
  /** The header that fMP4 needs. */
  readonly initFile: string | null;
  /** In ms on the stream's clock. */
  readonly start: number;
  /** Seconds. */
  readonly duration: number;
  /** What it was fetched from: neighbours of one variant look alike. */
  readonly variant: string;
  /** The timestamps begin anew. */
  readonly afterBreak: boolean;
}

export const endOf = ({ start, duration }: Pick<SegmentFile, 'start' | 'duration'>) => start + duration * 1000;

/** Sites round their times. */
const ROUNDING_MS = 250;

/** Whether something is missing between two of them. */
export const hasHole = (segments: readonly SegmentFile[]): boolean =>
  segments.some((segment, index) => {
    const before = segments[index - 1];
    return before !== undefined && segment.start - endOf(before) > ROUNDING_MS;
  });

/** Stretches whose timestamps run through. */
export function runsOf(segments: readonly SegmentFile[]): SegmentFile[][] {
  const runs: SegmentFile[][] = [];
  for (const segment of segments) {
    const last = runs.at(-1)?.at(-1);
    const goesOn =
      last && !segment.afterBreak && last.variant === segment.variant && last.initFile === segment.initFile;
    if (goesOn) runs.at(-1)?.push(segment);
    else runs.push([segment]);
  }
  return runs;
}
