import { execFile } from 'node:child_process';
import { promisify } from 'node:util';

/** Media files that FFmpeg makes on the spot, and a look at what its graphs make of them. */

const run = promisify(execFile);

/** FFmpeg's standard output; a graph that hangs ends at the time limit. */
export async function ffmpeg(...args: string[]): Promise<Buffer> {
  const quiet = ['-hide_banner', '-nostdin', '-y', '-loglevel', 'error'];
  const options = { encoding: 'buffer', maxBuffer: 2 ** 30, timeout: 400_000 } as const;
  const { stdout } = await run('ffmpeg', [...quiet, ...args], options);
  return stdout;
}

export interface MadeVideo {
  seconds: number;
  fps?: number;
  size?: string;
  /** In Hz; without it the file has no sound. */
  tone?: number;
}

/** A video of what a source filter draws. */
export async function makeVideo(path: string, source: string, { seconds, tone }: MadeVideo): Promise<string> {
  const sound = tone ? ['-f', 'lavfi', '-i', `sine=frequency=${tone}:sample_rate=48000:duration=${seconds}`] : [];
  const picture = ['-c:v', 'libx264', '-preset', 'ultrafast', '-crf', '10', '-g', '15', '-pix_fmt', 'yuv420p'];
  // Players take the colours of small videos for older ones, unless the file says what they are.
  const colours = ['-colorspace', 'bt709', '-color_primaries', 'bt709', '-color_trc', 'bt709', '-color_range', 'tv'];
  await ffmpeg('-f', 'lavfi', '-i', source, ...sound, ...picture, ...colours, '-c:a', 'aac', path);
  return path;
}

const TO_VIDEO_COLOURS = 'format=rgb24,scale=out_color_matrix=bt709:out_range=tv,format=yuv420p';

/** A video of equally long parts, each of one colour. */
export function makeColourVideo(path: string, colours: readonly string[], video: MadeVideo): Promise<string> {
  const { seconds, fps = 30, size = '320x180' } = video;
  const parts = colours.map((colour, index) => {
    return `color=${colour}:s=${size}:r=${fps}:d=${seconds / colours.length}[c${index}]`;
  });
  const labels = colours.map((_, index) => `[c${index}]`).join('');
  return makeVideo(path, `${parts.join(';')};${labels}concat=n=${colours.length},${TO_VIDEO_COLOURS}`, video);
}

/** Stripes that hold a frame's number in binary, so that it can be read after scaling and encoding. */
const STRIPES = 10;

/** A video whose every frame shows its own number. */
export function makeNumberedVideo(path: string, video: MadeVideo): Promise<string> {
  const { seconds, fps = 30, size = '320x180' } = video;
  const bit = `if(mod(floor(N/pow(2\\,floor(X*${STRIPES}/W)))\\,2)\\,235\\,16)`;
  const small = `color=black:s=${STRIPES}x2:r=${fps}:d=${seconds},format=yuv420p,geq=lum=${bit}:cb=128:cr=128`;
  return makeVideo(path, `${small},scale=${size.replace('x', ':')}:flags=neighbor,setsar=1`, video);
}

interface Graph {
  inputs: readonly string[];
  filters: readonly string[];
}

export type Pixel = [red: number, green: number, blue: number];

/** The frames that a graph draws, shrunk to a few pixels each. */
export async function drawnFrames(graph: Graph, width: number, height: number): Promise<Pixel[][]> {
  const shrunk = `scale=${width}:${height}:flags=area,format=yuv444p`;
  const seen = 'scale=in_color_matrix=bt709:in_range=tv:flags=accurate_rnd+full_chroma_int,format=rgb24';
  const filters = [...graph.filters, `[vout]${shrunk},${seen}[seen]`].join(';');
  const bytes = await ffmpeg(
    ...graph.inputs,
    '-filter_complex',
    filters,
    '-map',
    '[seen]',
    '-fps_mode',
    'passthrough',
    '-f',
    'rawvideo',
    '-',
  );
  const size = width * height;
  const pixel = (at: number): Pixel => [bytes[3 * at] ?? 0, bytes[3 * at + 1] ?? 0, bytes[3 * at + 2] ?? 0];
  return Array.from({ length: bytes.length / 3 / size }, (_, frame) =>
    Array.from({ length: size }, (_, index) => pixel(frame * size + index)),
  );
}

/** The numbers that a numbered video shows in the frames of a graph whose whole picture it fills. */
export async function drawnNumbers(graph: Graph): Promise<number[]> {
  const frames = await drawnFrames(graph, STRIPES, 1);
  return frames.map((frame) => frame.reduce((sum, [red], bit) => sum + (red > 127 ? 2 ** bit : 0), 0));
}

/** The colour of a pixel by what is clearly in it: "red", "yellow", "black" … */
export function colourName([red, green, blue]: Pixel): string {
  const bits = [red, green, blue].map((value) => (value > 64 ? 1 : 0)).join('');
  const names: Record<string, string> = {
    '000': 'black',
    '100': 'red',
    '010': 'green',
    '001': 'blue',
    '110': 'yellow',
    '101': 'magenta',
    '011': 'cyan',
    '111': 'white',
  };
  return names[bits] ?? bits;
}

/** A second of sound has so many samples. */
export const SAMPLE_RATE = 48000;

/** The left and right channel of what a graph leaves at [aout]. */
export async function heardSound({ inputs, filters }: Graph): Promise<[left: Float32Array, right: Float32Array]> {
  const args = ['-filter_complex', filters.join(';'), '-map', '[aout]', '-c:a', 'pcm_f32le', '-f', 'f32le', '-'];
  const bytes = await ffmpeg(...inputs, ...args);
  const channel = (index: number) =>
    Float32Array.from({ length: bytes.length / 8 }, (_, sample) => bytes.readFloatLE(8 * sample + 4 * index));
  return [channel(0), channel(1)];
}

/** How loud a tone is in a stretch of sound, as the amplitude of its wave. */
export function toneLevel(sound: Float32Array, tone: number, from: number, to: number): number {
  const samples = sound.subarray(Math.round(from * SAMPLE_RATE), Math.round(to * SAMPLE_RATE));
  let [sine, cosine] = [0, 0];
  for (const [index, value] of samples.entries()) {
    const angle = (2 * Math.PI * tone * index) / SAMPLE_RATE;
    sine += value * Math.sin(angle);
    cosine += value * Math.cos(angle);
  }
  return (2 * Math.hypot(sine, cosine)) / samples.length;
}
