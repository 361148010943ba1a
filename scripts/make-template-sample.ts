import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { mkdtemp, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { openBrowser } from '../tests/browser.ts';
import { FRAMES_PER_SECOND, paintScene, SECONDS, SHOTS } from './template-sample/scene.ts';
import { loudnessOf, mixed, speechOf } from './template-sample/sound.ts';
import { speak } from './template-sample/speech.ts';

/**
 * Makes resources/template-sample, the video that new templates are designed on where there is no clip: a page draws it,
 * and a voice speaks. It takes a minute, and Debian's packages festival and festvox-us-slt-hts. The name of the file and
 * the times of the words, which it prints, belong into src/main/templates.
 */

const folder = await mkdtemp(join(tmpdir(), 'strovia-sample-'));
const sentences = speak(folder);
const speech = speechOf(sentences);
const sound = join(folder, 'sound.f32');
await writeFile(sound, new Uint8Array(mixed(speech).buffer));

const video = join(folder, 'sample.mp4');
const encoder = spawn(
  'ffmpeg',
  [
    ...['-v', 'error', '-f', 'image2pipe', '-c:v', 'mjpeg', '-r', String(FRAMES_PER_SECOND), '-i', '-'],
    ...['-f', 'f32le', '-ar', '48000', '-ac', '2', '-i', sound],
    ...['-vf', 'scale=out_color_matrix=bt709:out_range=tv,format=yuv420p'],
    ...['-c:v', 'libx264', '-preset', 'slow', '-crf', '24'],
    ...['-colorspace', 'bt709', '-color_primaries', 'bt709', '-color_trc', 'bt709', '-color_range', 'tv'],
    ...['-af', 'alimiter=limit=0.84:level=false', '-c:a', 'aac', '-b:a', '96k'],
    ...['-t', String(SECONDS), '-movflags', '+faststart', '-map_metadata', '-1', video],
  ],
  { stdio: ['pipe', 'inherit', 'inherit'] },
);
const ended = once(encoder, 'close');

const browser = await openBrowser();
const page = await browser.newPage();
const paint = await page.evaluateHandle(paintScene, { shots: SHOTS, loudness: loudnessOf(speech) });
for (let frame = 0; frame < SECONDS * FRAMES_PER_SECOND; frame += 1) {
  const picture = await paint.evaluate((draw, at) => draw(at), frame);
  const bytes = Buffer.from(picture.slice(picture.indexOf(',') + 1), 'base64');
  if (!encoder.stdin.write(bytes)) await once(encoder.stdin, 'drain');
}
encoder.stdin.end();
await ended;
await browser.close();

const digest = createHash('sha256')
  .update(await readFile(video))
  .digest('hex');
const name = `template-sample-${digest.slice(0, 8)}.mp4`;
await rename(video, join(import.meta.dirname, '../resources/template-sample', name));
await rm(folder, { recursive: true });
console.log(name, digest);
for (const { text, start, end } of sentences.flatMap(({ words }) => words)) {
  console.log(`['${text}', ${Number(start.toFixed(2))}, ${Number(end.toFixed(2))}],`);
}
