/*
 * Makes one small JPEG, as a data address, of the frame at a given time. It downloads just the
 * segment that holds the time, writes it to a temporary file for FFmpeg and removes that file
 * afterwards.
 */
import { rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { clamp } from '../../../shared/clamp.ts';
import { fileInput } from '../../../shared/render/file-input.ts';
import { TO_JPEG } from '../../../shared/render/filter-texts.ts';
import { ensureOwnTemp } from '../../tools/own-temp.ts';
import { fetchFromSite } from '../../vods/fetching/fetch-from-site.ts';
import { segmentsFrom, type VodSegments } from '../decoding/vod-segments.ts';
import { makeJpeg } from './run-ffmpeg.ts';

let pictures = 0;

export const asAddress = (jpeg: Uint8Array) => `data:image/jpeg;base64,${Buffer.from(jpeg).toString('base64')}`;

/** One frame out of the one segment that holds it. */
export async function pictureOf(
  { video, container }: VodSegments,
  time: number,
  signal: AbortSignal,
): Promise<string | null> {
  const [segment] = segmentsFrom(video.segments, time);
  if (!segment) return null;
  // The init piece has to come first in the joined file; Promise.all keeps this order whichever
  // download ends first.
  const addresses = [...(video.init ? [video.init] : []), segment.url];
  const pieces = await Promise.all(addresses.map((url) => fetchFromSite(url, { signal, what: 'a request' })));
  // Gives calls that run at the same time different file names.
  pictures += 1;
  const name = `highlights-picture-${pictures}.${container}`;
  const file = join(await ensureOwnTemp(), name);
  // Stays just short of the segment's end, where no frame would follow: in a segment of 10
  // seconds, 9.95 at most.
  const at = clamp(time - segment.start, 0, Math.max(0, segment.duration - 0.05));
  try {
    await writeFile(file, Buffer.concat(pieces));
    const scale = `scale='min(320,iw)':-2:${TO_JPEG},format=yuvj420p`;
    return asAddress(await makeJpeg([...fileInput(file), '-ss', at.toFixed(2), '-vf', scale, '-q:v', '6'], signal));
  } finally {
    await rm(file, { force: true });
  }
}
