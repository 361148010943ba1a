import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { failureReason } from '../../shared/words/failure.ts';
import { ffmpegFilterScriptOption, ffmpegSupportsRequestSize, runFfmpeg, runFfprobe } from './ffmpeg.ts';

afterEach(() => vi.unstubAllEnvs());

test('the installed FFmpeg reads a graph from a file with the option that it was found to know', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'ffmpeg-'));
  writeFileSync(join(folder, 'graph'), 'color=red:size=64x48:duration=1:rate=5[out]');
  const args = [await ffmpegFilterScriptOption(), 'graph', '-map', '[out]', 'red.mp4'];
  expect(await runFfmpeg(['-v', 'error', ...args], { cwd: folder })).toMatchObject({ code: 0, stderr: '' });
  const facts = ['-v', 'error', '-show_entries', 'stream=width,height', '-of', 'csv=p=0', join(folder, 'red.mp4')];
  expect((await runFfprobe(facts)).stdout).toBe('64,48\n');
});

test('a file whose end found no room on the disk is a failure', async () => {
  const tone = ['-f', 'lavfi', '-i', 'sine=duration=0.01', '-f', 'wav'];
  const { code, stderr } = await runFfmpeg(['-v', 'error', '-y', ...tone, '/dev/full']);
  expect([code, failureReason(stderr)]).toEqual([1, 'disk-full']);
});

test('each FFmpeg is asked once, but again after it failed', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'ffmpeg-'));
  const program = join(folder, 'ffmpeg');
  vi.stubEnv('STROVIA_FFMPEG', program);
  await expect(ffmpegSupportsRequestSize()).rejects.toThrow('is not installed');
  const say = (text: string) => writeFileSync(program, `#!/bin/sh\necho "${text}"`, { mode: 0o755 });
  say('  -request_size      <int64>  .D.........');
  expect(await ffmpegSupportsRequestSize()).toBe(true);
  say('');
  expect(await ffmpegSupportsRequestSize()).toBe(true);
});
