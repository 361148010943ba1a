import { rm } from 'node:fs/promises';
import { clamp } from '../../../shared/clamp.ts';
import type { VodStrip } from '../../../shared/highlights/vod-pictures.ts';
import { fileInput } from '../../../shared/render/file-input.ts';
import { TO_JPEG } from '../../../shared/render/filter-texts.ts';
import { ensureOwnTemp } from '../../tools/own-temp.ts';
import { fetchStretch } from '../decoding/fetch-stretch.ts';
import { endOf, type VodSegments } from '../decoding/vod-segments.ts';
import { asAddress } from './one-picture.ts';
import { makeJpeg } from './run-ffmpeg.ts';

const CELL = { width: 160, height: 90 };
const MOST_CELLS = 60;
const LEAST_INTERVAL = 2;
const MOST_COLUMNS = 10;
/** Cells so far apart are shown well enough by key frames, which are decoded many times faster. */
const KEY_FRAMES_FROM = 5;

/** How many cells a stretch gets, and how they lie. */
export function stripLayout(seconds: number) {
  const interval = Math.max(LEAST_INTERVAL, seconds / MOST_CELLS);
  const cells = clamp(Math.ceil(seconds / interval), 1, MOST_CELLS);
  const columns = Math.min(MOST_COLUMNS, cells);
  return { interval, cells, columns, rows: Math.ceil(cells / columns) };
}

/** Small pictures of a stretch, all on one sheet. Where the VOD ends before the stretch, the last cells are empty. */
export async function makeStrip(
  segments: VodSegments,
  from: number,
  to: number,
  signal: AbortSignal,
): Promise<VodStrip> {
  const folder = await ensureOwnTemp();
  const { container, video } = segments;
  const stretch = await fetchStretch(video, { from, to }, { folder, container, signal });
  const start = Math.max(from, stretch.start);
  try {
    const last = video.segments.findLast((segment) => segment.start < to);
    const end = Math.min(to, last ? endOf(last) : to);
    const { interval, cells, columns, rows } = stripLayout(Math.max(0, to - start));
    const byKeyFrames = interval >= KEY_FRAMES_FROM;
    // Some releases of FFmpeg count a stream's times wrongly once they have sought a place in it.
    const first = start - stretch.start;
    const filter = [
      `select='gte(t,${first.toFixed(3)}-0.002)*(${byKeyFrames ? onePerSlot(interval, first) : everySoOften(interval)})'`,
      `scale=${CELL.width}:${CELL.height}:${TO_JPEG},setsar=1,tile=${columns}x${rows},format=yuvj420p`,
    ].join(',');
    const fast = byKeyFrames ? ['-skip_frame', 'nokey'] : [];
    const whole = ['-t', (to - stretch.start).toFixed(2), ...fast, ...fileInput(stretch.file)];
    const sheet = await makeJpeg([...whole, '-vf', filter, '-q:v', '6'], signal);
    return {
      kind: 'sheets',
      start,
      count: clamp(Math.ceil((end - start) / interval), 1, cells),
      interval,
      ...CELL,
      columns,
      rows,
      sheets: [asAddress(sheet)],
    };
  } finally {
    await rm(stretch.file, { force: true });
  }
}

const everySoOften = (interval: number) =>
  `isnan(prev_selected_t)+gte(t-prev_selected_t,${(interval - 0.002).toFixed(3)})`;

/** Key frames keep no time: whoever counted from the last one would fall behind, and leave cells empty. */
function onePerSlot(interval: number, first: number): string {
  const slot = (time: string) => `floor((${time}-${first.toFixed(3)})/${interval})`;
  return `isnan(prev_selected_t)+gt(${slot('t')},${slot('prev_selected_t')})`;
}
