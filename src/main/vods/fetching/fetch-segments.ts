import { fetchFromSite } from './fetch-from-site.ts';
import type { MediaSegment } from './media-playlist.ts';
import { addressGone } from './site-errors.ts';

/** So many are on their way, or wait, while one is taken. */
const SEGMENTS_AHEAD = 6;

export interface SegmentsFetch {
  readonly signal: AbortSignal;
  /** New addresses of the same segments, once the old ones have stopped working; null when there are none. */
  readonly renew?: () => Promise<readonly string[] | null>;
  readonly ahead?: number;
  /** Somebody waits: a site that gives nothing at all is given up soon, a gap later on is waited out. */
  readonly isHurried?: boolean;
}

/** Hands the segments' bytes over in their order; whoever takes them slowly holds the fetching back. */
export async function fetchSegments(
  segments: readonly Pick<MediaSegment, 'url'>[],
  take: (bytes: Buffer) => unknown,
  { signal, renew, ahead = SEGMENTS_AHEAD, isHurried = false }: SegmentsFetch,
): Promise<void> {
  let addresses = segments.map(({ url }) => url);
  let stop = new AbortController();
  let isRenewed = false;
  const started = new Map<number, Promise<Buffer>>();

  function start(index: number): Promise<Buffer> | undefined {
    const address = addresses[index];
    if (address === undefined || started.has(index)) return started.get(index);
    const bytes = fetchFromSite(address, {
      signal: AbortSignal.any([signal, stop.signal]),
      what: 'a segment',
      isHurried: isHurried && index === 0,
    });
    // Its failure counts when its turn comes.
    bytes.catch(() => {});
    started.set(index, bytes);
    return bytes;
  }

  function startFrom(first: number) {
    for (let index = first; index < first + ahead; index += 1) start(index);
  }

  async function bytesOf(index: number) {
    try {
      return await start(index);
    } catch (error) {
      const fresh = !isRenewed && addressGone(error) ? await renew?.() : null;
      if (fresh?.length !== addresses.length) throw error;
      isRenewed = true;
      addresses = [...fresh];
      stop.abort();
      stop = new AbortController();
      started.clear();
      startFrom(index);
      return start(index);
    }
  }

  try {
    startFrom(0);
    for (const index of addresses.keys()) {
      const bytes = await bytesOf(index);
      started.delete(index);
      start(index + ahead);
      if (bytes) await take(bytes);
    }
  } finally {
    stop.abort();
  }
}

const SAME_LENGTH_SECONDS = 0.01;

/** The fresh addresses of the old segments; null when the two lists don't tell of the same ones. */
export function renewedAddresses(old: readonly MediaSegment[], fresh: readonly MediaSegment[]): string[] | null {
  const place = ({ start }: MediaSegment) => Math.round(start * 100);
  const byPlace = new Map(fresh.map((segment) => [place(segment), segment]));
  const found = old.flatMap((segment) => {
    const same = byPlace.get(place(segment));
    return same && Math.abs(same.duration - segment.duration) <= SAME_LENGTH_SECONDS ? [same.url] : [];
  });
  return found.length === old.length ? found : null;
}
