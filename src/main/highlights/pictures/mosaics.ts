/*
 * Turns six moments of a video into one JPEG of six tiles, from kept frame files or from a freshly
 * fetched stretch of a VOD. For a VOD, one stretch that spans the earliest to the latest moment is
 * fetched into the caller's folder, and each tile seeks within it. The clip variant widens that
 * stretch to a span and also reads the span's sound. Fetched and converted files are removed
 * again, whether the work succeeds or fails.
 */
import { rm } from 'node:fs/promises';
import { fileInput } from '../../../shared/render/file-input.ts';
import { TILE } from '../decoding/decode-vod.ts';
import { fetchStretch } from '../decoding/fetch-stretch.ts';
import type { SegmentStream, VodSegments } from '../decoding/vod-segments.ts';
import { copyPictures, makeJpeg, readSound } from './run-ffmpeg.ts';

export type Jpeg = Uint8Array<ArrayBuffer>;

/**
 * Pixel offsets for xstack, row by row: tile 4 is in column 1 of row 1, so it sits at one tile
 * width and one tile height. There are six fixed places, so callers must bring six inputs.
 */
const LAYOUT = [0, 1, 2, 3, 4, 5]
  .map((tile) => `${(tile % 3) * TILE.width}_${Math.floor(tile / 3) * TILE.height}`)
  .join('|');

/** Six inputs on one picture, three beside each other. */
function mosaic(inputs: readonly string[][], signal: AbortSignal, first = '') {
  const tiles = inputs.map((_, tile) => `[${tile}:v]${first}scale=${TILE.width}:${TILE.height},setsar=1[v${tile}];`);
  const names = inputs.map((_, tile) => `[v${tile}]`).join('');
  const graph = `${tiles.join('')}${names}xstack=inputs=${inputs.length}:layout=${LAYOUT},format=yuvj420p[o]`;
  return makeJpeg([...inputs.flat(), '-filter_complex', graph, '-map', '[o]', '-q:v', '5'], signal);
}

/** Out of frames that are on disk already. */
export const pictureFromKept = (files: readonly string[], signal: AbortSignal): Promise<Jpeg> =>
  mosaic(
    files.map((file) => ['-i', file]),
    signal,
  );

interface FromVod {
  readonly segments: VodSegments;
  /** The six moments, in seconds of the VOD. */
  readonly times: readonly number[];
  /** Takes the files that are needed meanwhile. */
  readonly folder: string;
  readonly signal: AbortSignal;
}

/** Fetches the stretch that holds the moments, and answers how much that was. */
export async function pictureFromVod(request: FromVod): Promise<{ picture: Jpeg; fetched: number }> {
  const { segments, times } = request;
  const stretch = await fetchAround(segments.video, Math.min(...times), Math.max(...times), request);
  try {
    return { picture: await pictureOfStretch(stretch, request), fetched: stretch.bytes };
  } finally {
    await rm(stretch.file, { force: true });
  }
}

/** The picture, and the sound of a span from `soundStart` on: 16,000 samples a second. */
export async function clipFromVod(
  request: FromVod & { readonly span: { readonly from: number; readonly to: number } },
) {
  const { segments, times, span, signal } = request;
  const from = Math.min(span.from, ...times);
  const to = Math.max(span.to, ...times);
  const stretch = await fetchAround(segments.video, from, to, request);
  // Starts as the picture's stretch, so the cleanup below also works when fetching the audio
  // fails. When both are the same file, the second removal finds nothing, which force allows.
  let soundStretch = stretch;
  try {
    if (!segments.together) soundStretch = await fetchAround(segments.audio, from, to, request);
    // FFmpeg counts from the start of the fetched file. With a stretch from 90 and a span from 95
    // this is 5, and soundStart comes back as 95.
    const start = Math.max(0, span.from - soundStretch.start);
    const sound = await readSound(soundStretch.file, start, Math.max(1, span.to - span.from), signal);
    return {
      picture: await pictureOfStretch(stretch, request),
      sound,
      soundStart: soundStretch.start + start,
      fetched: stretch.bytes + (segments.together ? 0 : soundStretch.bytes),
    };
  } finally {
    await Promise.all([stretch, soundStretch].map(({ file }) => rm(file, { force: true })));
  }
}

const fetchAround = (stream: SegmentStream, from: number, to: number, { segments, folder, signal }: FromVod) =>
  fetchStretch(stream, { from: Math.max(0, from - 1), to: to + 1 }, { folder, container: segments.container, signal });

async function pictureOfStretch(
  { file, start }: { readonly file: string; readonly start: number },
  { segments, times, signal }: FromVod,
): Promise<Jpeg> {
  const isStream = segments.container === 'ts';
  const seekable = isStream ? `${file}.mp4` : file;
  try {
    if (isStream) await copyPictures(file, seekable, signal);
    // The same shift from VOD time to file time, for each tile; a moment before the stretch
    // becomes 0.
    const inputs = times.map((time) => ['-ss', Math.max(0, time - start).toFixed(2), ...fileInput(seekable)]);
    return await mosaic(inputs, signal, 'trim=end_frame=1,');
  } finally {
    // The MP4 copy belongs to this function; the stretch itself is removed by the caller.
    if (isStream) await rm(seekable, { force: true });
  }
}
