/*
 * Makes one minute of film with ffmpeg and stores it in several forms: segments with both streams,
 * segments and numbered pieces with one stream each, plain MP4 files, and a sheet of small
 * pictures. The joint HLS film comes first, since the other forms are derived from it. The
 * finished folder stays in the temporary directory under a name made of its options, where later
 * calls find it.
 */
import { mkdir, mkdtemp, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileExists } from '../../src/main/core/file-exists.ts';
import { makeFilm } from '../live-site/film.ts';
import { ffmpeg } from '../made-media.ts';

/** A minute that tells its time in every picture, in each form in which sites have their videos. */
export interface VodFilm {
  readonly folder: string;
  readonly height: number;
  readonly fps: number;
}

export const MINUTE = 60;
export const SEGMENT_SECONDS = 10;
/** The sound by itself is cut elsewhere. */
export const SOUND_SECONDS = 6;

interface VodFilmOptions {
  readonly height?: number;
  readonly fps?: number;
  /** In kbit/s. */
  readonly rate?: number;
}

/** All tests of a run share it, since making it takes a while. */
export async function sharedVodFilm({ height = 180, fps = 30, rate }: VodFilmOptions = {}): Promise<VodFilm> {
  // Each option is part of the name, or films made differently would be taken for one another; the
  // defaults give vod-film-180-30-0.
  const folder = join(tmpdir(), `vod-film-${height}-${fps}-${rate ?? 0}`);
  if (!(await fileExists(folder))) {
    // Nobody sees the film under its shared name before all forms are done, because only the
    // rename at the end puts it there.
    const own = await mkdtemp(`${folder}-`);
    // Rounds the width to an even number: a height of 480 gives 853.3, half of that is rounded to
    // 427, so the width is 854.
    const size = `${Math.round((height * 16) / 9 / 2) * 2}x${height}`;
    const options = { size, fps, seconds: MINUTE, segmentSeconds: SEGMENT_SECONDS, ...(rate && { rate }) };
    const { folder: together } = await makeFilm(join(own, 'together'), options);
    const film = join(together, 'index.m3u8');
    await Promise.all([takeApart(film, own), drawSheet(film, join(own, 'sheet.jpg'))]);
    // Another test may have been faster.
    await rename(own, folder).catch(() => rm(own, { recursive: true }));
  }
  return { folder, height, fps };
}

/** Small pictures along the film; each row stands for the same minute, so that one sheet does for all. */
export const SHEET = { width: 160, height: 90, columns: MINUTE / SEGMENT_SECONDS, rows: 5, fps: 1 / SEGMENT_SECONDS };

async function drawSheet(film: string, path: string) {
  const { width, height, columns, rows } = SHEET;
  const names = Array.from({ length: rows }, (_, row) => `[row${row}]`).join('');
  // One picture per ten seconds, six in a row, and that row copied five times and stacked: 960 by
  // 450 pixels.
  const minute = `fps=1/${SEGMENT_SECONDS},scale=${width}:${height},tile=${columns}x1,split=${rows}${names}`;
  await ffmpeg('-i', film, '-filter_complex', `${minute};${names}vstack=${rows}`, '-frames:v', '1', path);
}

async function takeApart(film: string, folder: string) {
  const segments = (name: string, ending: string) => join(folder, name, `%d.${ending}`);
  const hls = (seconds: number) => ['-f', 'hls', '-hls_time', `${seconds}`, '-hls_list_size', '0'];
  const fragments = ['-hls_segment_type', 'fmp4', '-hls_fmp4_init_filename', 'init.mp4', '-bsf:a', 'aac_adtstoasc'];
  const streams = [
    ['video', '0:v', SEGMENT_SECONDS],
    ['sound', '0:a', SOUND_SECONDS],
  ] as const;
  for (const [name, stream, seconds] of streams) {
    const pieces = `${name}-pieces`;
    await Promise.all([mkdir(join(folder, name)), mkdir(join(folder, pieces))]);
    // Nothing is encoded again, so the pictures stay those of the joint film.
    const input = ['-i', film, '-map', stream, '-c', 'copy'];
    const list = join(folder, name, 'index.m3u8');
    await ffmpeg(...input, ...hls(seconds), '-hls_segment_filename', segments(name, 'ts'), list);
    const pieceNames = ['-hls_segment_filename', segments(pieces, 'm4s')];
    await ffmpeg(...input, ...hls(SEGMENT_SECONDS), ...fragments, ...pieceNames, join(folder, pieces, 'index.m3u8'));
    const header = await readFile(join(folder, pieces, 'init.mp4'));
    for (let piece = 0; piece < MINUTE / SEGMENT_SECONDS; piece += 1) {
      const path = join(folder, pieces, `${piece}.m4s`);
      // With the header in front a piece can be read by itself, and moveMp4 finds the clock rate
      // there that it needs for moving the times.
      await writeFile(path, Buffer.concat([header, await readFile(path)]));
    }
    await ffmpeg(...input, '-movflags', '+faststart', join(folder, `${name}.mp4`));
  }
}
