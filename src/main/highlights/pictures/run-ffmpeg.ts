/*
 * Runs FFmpeg for the pictures and sound of highlights, with shared limits on time and on the
 * output that is kept. One helper starts the process and gives an abort precedence over its
 * result; the others add their arguments and turn a failed exit into an error with FFmpeg's own
 * message.
 */
import { fileInput } from '../../../shared/render/file-input.ts';
import { runFfmpeg } from '../../tools/ffmpeg.ts';
import { isJpeg } from '../../tools/picture-marks.ts';
import { FFMPEG_QUIET } from '../decoding/decode-vod.ts';
import { FfmpegError } from '../decoding/ffmpeg-end.ts';
import { SOUND_RATE } from '../decoding/loudness.ts';

const LIMIT_MS = 60_000;
const JPEG_OUTPUT = ['-f', 'image2pipe', '-c:v', 'mjpeg', 'pipe:1'];

const run = async (args: readonly string[], signal: AbortSignal) => {
  const options = { bytes: true, background: true, timeoutMs: LIMIT_MS, maxOutput: 1000, signal } as const;
  const result = await runFfmpeg([...FFMPEG_QUIET, ...args], options);
  // Comes before callers look at the exit code, so a stopped run fails with the reason of the
  // abort and not as a broken picture.
  signal.throwIfAborted();
  return result;
};

/** The one JPEG that FFmpeg makes. */
export async function makeJpeg(args: readonly string[], signal: AbortSignal): Promise<Uint8Array<ArrayBuffer>> {
  const { code, bytes, stderr } = await run([...args, '-frames:v', '1', ...JPEG_OUTPUT], signal);
  // An exit code of 0 isn't enough, as FFmpeg can end well without having written a frame.
  if (code !== 0 || !isJpeg(bytes)) throw new Error(`a picture's FFmpeg ended with ${code}: ${stderr.trim()}`);
  return new Uint8Array(bytes);
}

/** A stretch of a file's sound, as it is heard: 16,000 samples a second. */
export async function readSound(file: string, from: number, seconds: number, signal: AbortSignal): Promise<Int16Array> {
  const stretch = [...fileInput(file), '-ss', from.toFixed(3), '-t', seconds.toFixed(3)];
  const plain = ['-vn', '-ac', '1', '-ar', `${SOUND_RATE}`, '-f', 's16le', 'pipe:1'];
  const { code, bytes, stderr } = await run([...stretch, ...plain], signal);
  if (code !== 0) throw new Error(`a clip's sound's FFmpeg ended with ${code}: ${stderr.trim()}`);
  // A sample takes two bytes, so an odd last byte is cut off: 7 bytes give 3 samples. The copy
  // gets a buffer of its own that starts at its first sample.
  return new Int16Array(new Uint8Array(bytes.subarray(0, bytes.length - (bytes.length % 2))).buffer);
}

/** In an MP4 file FFmpeg finds its places; in a joined stream it would read from the beginning each time. */
export async function copyPictures(input: string, output: string, signal: AbortSignal) {
  const { code, stderr } = await run(
    ['-y', ...fileInput(input), '-map', '0:v:0', '-c', 'copy', '-f', 'mp4', output],
    signal,
  );
  if (code !== 0) throw new FfmpegError(`the stretch's FFmpeg ended with ${code}: ${stderr.trim()}`);
}
