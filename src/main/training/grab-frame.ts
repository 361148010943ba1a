import { fileInput } from '../../shared/render/file-input.ts';
import { runFfmpeg } from '../tools/ffmpeg.ts';
import { isJpeg } from '../tools/picture-marks.ts';

const WIDEST = 1920;
const MOST_BYTES = 512 * 1024;
/** From the best down; a frame full of detail needs the last. */
const QUALITIES = [3, 6, 12];
const TIMEOUT_MS = 30_000;

const frameGrabArgs = (video: string, time: number, quality: number) => [
  ...['-nostdin', '-v', 'error', '-ss', Math.max(0, time).toFixed(3), ...fileInput(video), '-frames:v', '1'],
  ...['-vf', `scale='min(${WIDEST},iw)':-2`, '-q:v', String(quality), '-f', 'image2pipe', '-c:v', 'mjpeg', '-'],
];

/** One frame of a video as a JPEG that is small enough to be sent, if there is one. */
export async function grabFrame(video: string, time: number): Promise<Buffer | null> {
  for (const quality of QUALITIES) {
    const { code, bytes } = await runFfmpeg(frameGrabArgs(video, time, quality), {
      bytes: true,
      background: true,
      timeoutMs: TIMEOUT_MS,
    });
    if (code !== 0 || !isJpeg(bytes)) return null;
    if (bytes.length <= MOST_BYTES) return bytes;
  }
  return null;
}
