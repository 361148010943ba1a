/** A stretch of sound, in seconds. */
export interface SoundSpan {
  readonly start: number;
  readonly end: number;
}

/** The place of the first span that ends after a time, among spans in order that don't overlap. */
export function firstEndingAfter(spans: readonly SoundSpan[], time: number): number {
  let from = 0;
  let to = spans.length;
  while (from < to) {
    const middle = (from + to) >> 1;
    if ((spans[middle]?.end ?? 0) > time) to = middle;
    else from = middle + 1;
  }
  return from;
}

/** The same time in spans that don't overlap, in order. */
export function merged(spans: readonly SoundSpan[]): SoundSpan[] {
  const result: SoundSpan[] = [];
  for (const span of spans.toSorted((one, other) => one.start - other.start)) {
    const last = result.at(-1);
    if (last && span.start <= last.end) result[result.length - 1] = { ...last, end: Math.max(last.end, span.end) };
    else result.push({ start: span.start, end: span.end });
  }
  return result;
}

export const widened = ({ start, end }: SoundSpan, by: number): SoundSpan => ({ start: start - by, end: end + by });

export const meet = (one: SoundSpan, other: SoundSpan) => one.start < other.end && other.start < one.end;
