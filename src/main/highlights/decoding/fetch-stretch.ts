import { open, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { fetchFromSite } from '../../vods/fetching/fetch-from-site.ts';
import { fetchSegments } from '../../vods/fetching/fetch-segments.ts';
import { SiteError } from '../../vods/fetching/site-errors.ts';
import { type SegmentStream, segmentsFrom, type VodSegments } from './vod-segments.ts';

interface FetchedStretch {
  readonly file: string;
  /** Where it begins in the VOD. */
  readonly start: number;
  readonly bytes: number;
}

let stretches = 0;

/** Fetches the segments that hold a stretch into one file of the folder; the caller removes it. */
export async function fetchStretch(
  { segments, init }: SegmentStream,
  { from, to }: { readonly from: number; readonly to: number },
  { folder, container, signal }: { folder: string; container: VodSegments['container']; signal: AbortSignal },
): Promise<FetchedStretch> {
  const wanted = segmentsFrom(segments, from).filter(({ start }) => start < to);
  const [first] = wanted;
  if (!first) throw new SiteError('the VOD has nothing there');
  stretches += 1;
  const path = join(folder, `stretch-${Math.round(from)}-${stretches}.${container}`);
  const file = await open(path, 'w');
  let bytes = 0;
  // Half an hour in full HD is more than fits into memory.
  const write = async (piece: Buffer) => {
    bytes += piece.length;
    await file.writeFile(piece);
  };
  try {
    if (init) await write(await fetchFromSite(init, { signal, what: 'a header' }));
    await fetchSegments(wanted, write, { signal });
  } catch (error) {
    await rm(path, { force: true });
    throw error;
  } finally {
    await file.close();
  }
  return { file: path, start: first.start, bytes };
}
