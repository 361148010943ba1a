import { mkdir, mkdtemp, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileExists } from '../../src/main/core/file-exists.ts';
import { ffmpeg, SAMPLE_RATE } from '../made-media.ts';

/** What a stand-in stream shows over and over: pictures that tell their number, and a sound that never repeats. */

export const FILM_SECONDS = 30;
export const SEGMENT_SECONDS = 2;
export const FILM_SEGMENTS = FILM_SECONDS / SEGMENT_SECONDS;
/** As the sites have them: a jump decodes no more than that. */
const KEYFRAME_SECONDS = 2;

export interface Film {
  readonly folder: string;
  readonly fps: number;
  /** fMP4 in place of MPEG-TS. */
  readonly fragmented: boolean;
}

export interface FilmOptions {
  readonly size?: string;
  readonly fps?: number;
  readonly fragmented?: boolean;
  readonly seconds?: number;
  readonly segmentSeconds?: number;
  /** In kbit/s; without it the film is as small as it looks good. */
  readonly rate?: number;
  /** Films of one voice sound alike, as friends in a call do. */
  readonly voice?: number;
}

/** White, 16 bits and black. */
export const BARS = 18;
/** Where the bars lie, as shares of the picture's width and height. */
export const PLACE = { x: 0.21875, y: 0.45, width: 0.5625, height: 0.1 };

export async function makeFilm(folder: string, options: FilmOptions = {}): Promise<Film> {
  const { size = '320x180', fps = 30, fragmented = false, rate, voice = 1 } = options;
  const { seconds: length = FILM_SECONDS, segmentSeconds = SEGMENT_SECONDS } = options;
  await mkdir(folder, { recursive: true });
  const [width = 0, height = 0] = size.split('x').map(Number);
  const bit = `if(mod(floor(N/pow(2\\,${BARS - 2}-X))\\,2)\\,235\\,16)`;
  const lum = `if(eq(X\\,0)\\,235\\,if(eq(X\\,${BARS - 1})\\,16\\,${bit}))`;
  const seconds = `d=${length}`;
  const talk = `volume='abs(sin(4*t)*sin(1.1*t)*sin(0.3*t+${voice}))':eval=frame`;
  const graph = [
    `testsrc2=s=${size}:r=${fps}:${seconds}[scene]`,
    `color=black:s=${BARS}x2:r=${fps}:${seconds},format=yuv420p,geq=lum=${lum}:cb=128:cr=128[number]`,
    `[number]scale=${width * PLACE.width}:${height * PLACE.height}:flags=neighbor[bars]`,
    `[scene][bars]overlay=${width * PLACE.x}:${height * PLACE.y},format=yuv420p[picture]`,
    `anoisesrc=r=48000:seed=${voice}:a=0.5:${seconds},${talk},highpass=f=200,lowpass=f=3000[talk]`,
    `aevalsrc='0.3*sin(12000*PI*t)*lt(mod(t+0.5\\,1)\\,0.05)':s=48000:${seconds}[ticks]`,
    '[talk][ticks]amix=duration=first:normalize=0[sound]',
  ];
  const speed = rate ? ['-b:v', `${rate}k`, '-maxrate', `${rate}k`, '-bufsize', `${rate}k`] : [];
  const frames = `${fps * Math.min(segmentSeconds, KEYFRAME_SECONDS)}`;
  const coded = ['-c:v', 'libx264', '-preset', 'veryfast', '-bf', '2', '-g', frames, '-keyint_min', frames];
  const type = fragmented ? ['-hls_segment_type', 'fmp4', '-hls_fmp4_init_filename', 'init.mp4'] : [];
  await ffmpeg(
    ...['-filter_complex', graph.join(';'), '-map', '[picture]', '-map', '[sound]', ...coded, '-sc_threshold', '0'],
    ...[...speed, '-c:a', 'aac', '-b:a', '128k', '-t', `${length}`],
    ...['-f', 'hls', '-hls_time', `${segmentSeconds}`, '-hls_list_size', '0', ...type],
    ...['-hls_segment_filename', join(folder, fragmented ? '%d.m4s' : '%d.ts'), join(folder, 'index.m3u8')],
  );
  return { folder, fps, fragmented };
}

/** A film that all tests of a run share, since making it takes a while. */
export async function sharedFilm(options: FilmOptions = {}): Promise<Film> {
  const { fps = 30, fragmented = false } = options;
  const folder = join(tmpdir(), `film-${JSON.stringify(options).replace(/\W+/g, '-')}`);
  if (!(await fileExists(folder))) {
    const own = await mkdtemp(`${folder}-`);
    await makeFilm(own, options);
    // Another test may have been faster.
    await rename(own, folder).catch(() => rm(own, { recursive: true }));
  }
  return { folder, fps, fragmented };
}

/** The number in each picture of a file, in order; -1 for a picture without one. */
export async function filmedNumbers(path: string, ...options: string[]): Promise<number[]> {
  const { x, y, width, height } = PLACE;
  const crop = `crop=iw*${width}:ih*${height}:iw*${x}:ih*${y},scale=${BARS}:1:flags=area,format=gray`;
  const output = ['-map', '0:v:0', '-vf', crop, '-fps_mode', 'passthrough', '-f', 'rawvideo', '-'];
  const pixels = await ffmpeg(...options, '-i', path, ...output);
  return Array.from({ length: pixels.length / BARS }, (_, frame) =>
    barsNumber([...pixels.subarray(frame * BARS, (frame + 1) * BARS)]),
  );
}

/** Reads the pixels of a row through the bars, one for each. */
export function barsNumber(pixels: readonly number[]): number {
  const bits = pixels.map((value) => (value > 127 ? 1 : 0));
  if (!bits[0] || bits[BARS - 1]) return -1;
  return bits.slice(1, -1).reduce<number>((number, bit) => 2 * number + bit, 0);
}

/** When the film's ticks are heard, in seconds of the file: in the middle of each of its seconds. */
export async function heardTicks(path: string): Promise<number[]> {
  const output = [
    '-map',
    '0:a:0',
    '-af',
    'bandpass=f=6000:width_type=h:width=600',
    '-ac',
    '1',
    '-ar',
    `${SAMPLE_RATE}`,
    '-f',
    's16le',
    '-',
  ];
  const bytes = await ffmpeg('-i', path, ...output);
  const ticks: number[] = [];
  let last = Number.NEGATIVE_INFINITY;
  for (let sample = 0; sample < bytes.length / 2; sample += 1) {
    if (Math.abs(bytes.readInt16LE(2 * sample)) < 4000) continue;
    if (sample - last > SAMPLE_RATE / 10) ticks.push(sample / SAMPLE_RATE);
    last = sample;
  }
  return ticks;
}
