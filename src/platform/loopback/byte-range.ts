/** First and last byte, both included. */
interface ByteRange {
  readonly start: number;
  readonly end: number;
}

/** Media elements ask for "everything from here" and read a little: what they ask for next decides. */
const OPEN_RANGE_BYTES = 1024 * 1024;

/** The part of a file that a Range header asks for: none without a range, "outside" when no byte answers it. */
export function byteRange(header: string | null, size: number): ByteRange | 'outside' | undefined {
  const match = /bytes=(\d*)-(\d*)/.exec(header ?? '');
  if (!match) return undefined;
  const [, first = '', last = ''] = match;
  const start = first ? Number(first) : Math.max(0, size - Number(last));
  const wanted = first && last ? Number(last) : first ? start + OPEN_RANGE_BYTES - 1 : size - 1;
  const end = Math.min(wanted, size - 1);
  return start >= size || start > end ? 'outside' : { start, end };
}
