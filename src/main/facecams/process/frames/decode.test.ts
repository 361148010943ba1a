import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { ffmpeg } from '../../../../../tests/made-media.ts';
import { decodeFrames, decodeWindows, trackDecodeArgs, windowDecodeArgs } from './decode.ts';
import { FRAME_BYTES } from './frame.ts';

/** Stands in for FFmpeg. */
const shell = (script: string) => decodeFrames('sh', ['-c', script]);

test('only whole frames count, wherever the output breaks', async () => {
  const frames = await shell(`head -c ${FRAME_BYTES} /dev/zero; head -c ${FRAME_BYTES + 5} /dev/zero | tr '\\0' a`);
  expect(frames.map(([first]) => first)).toEqual([0, 97]);
  expect(frames.map(({ length }) => length)).toEqual([FRAME_BYTES, FRAME_BYTES]);
});

test('a failure tells what FFmpeg said', async () => {
  await expect(shell('echo " no such file " >&2; exit 1')).rejects.toThrow(/^ffmpeg failed: no such file$/);
  await expect(shell('kill -9 $$')).rejects.toThrow('ffmpeg failed');
});

test('a window close to the start begins with the video', () => {
  expect(windowDecodeArgs('a.mp4', 0.5, 1.5, 8).join(' ')).toMatch(
    / -ss 0\.000 .*-i a\.mp4 -t 3\.000 -vf fps=8,scale=960:540 -f rawvideo -pix_fmt rgb24 -$/,
  );
  expect(trackDecodeArgs('a.mp4', 60, 0.5)).toContain('fps=0.5,scale=960:540:flags=area');
});

test('a long video is followed by its key frames, second by second', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'strovia-long-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  const video = join(folder, 'long.mp4');
  await ffmpeg('-f', 'lavfi', '-i', 'testsrc2=s=64x36:r=10:d=12', '-g', '40', '-c:v', 'libx264', video);
  const framesOf = async (duration: number) => {
    const frames = await decodeFrames('ffmpeg', trackDecodeArgs(video, duration, 1));
    return [frames.length, new Set(frames.map((frame) => Buffer.from(frame).toString('base64'))).size];
  };
  expect(await framesOf(12)).toEqual([12, 12]);
  // What the last one shows goes on to the end of the video.
  expect(await framesOf(7200)).toEqual([8, 2]);
});

test('moments without a picture are passed over, unless there is none at all', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'strovia-windows-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  const video = join(folder, 'stands.mp4');
  const standing = ['-vf', "select='lt(t,2)+gt(t,18)'", '-fps_mode', 'vfr'];
  await ffmpeg('-f', 'lavfi', '-i', 'testsrc2=s=64x36:r=10:d=20', ...standing, video);
  const seen = async (...times: number[]) => {
    const found: number[] = [];
    for await (const { time } of decodeWindows('ffmpeg', video, times, { win_seconds: 1, win_fps: 8 }))
      found.push(time);
    return found;
  };
  expect(await seen(1, 6, 10, 19)).toEqual([1, 19]);
  await expect(seen(6, 10)).rejects.toThrow('no frames decoded');
});
