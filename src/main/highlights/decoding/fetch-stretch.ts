import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fetchFromSite } from '../../vods/fetching/fetch-from-site.ts';
import { fetchSegments } from '../../vods/fetching/fetch-segments.ts';
import { SiteError } from '../../vods/fetching/site-errors.ts';
import { type SegmentStream, segmentsFrom, type VodSegments } from './vod-segments.ts';

export interface FetchedStretch {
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
  const pieces = init ? [await fetchFromSite(init, { signal, what: 'a header' })] : [];
  await fetchSegments(wanted, (bytes) => pieces.push(bytes), { signal });
  stretches += 1;
  const file = join(folder, `stretch-${Math.round(from)}-${stretches}.${container}`);
  const whole = Buffer.concat(pieces);
  await writeFile(file, whole);
  return { file, start: first.start, bytes: whole.length };
}
