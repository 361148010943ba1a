import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { runFfmpeg } from './ffmpeg.ts';
import { ffmpegFailure, ffmpegLines } from './ffmpeg-failure.ts';

const picture = ['-f', 'lavfi', '-i', 'testsrc=d=1:s=64x64'];

test.each([
  ['missing-file', ['-i', '/home/ana/x.mp4', 'o.mp4']],
  ['unreadable-input', ['-i', 'junk.mp4', 'o.mp4']],
  ['encoder', [...picture, '-c:v', 'h264_of_another_time', 'o.mp4']],
  ['bad-option', [...picture, '-crf', 'banana', 'o.mp4']],
  ['filter', [...picture, '-vf', 'crop=1000:1000', 'o.mp4']],
  ['disk-full', [...picture, '-f', 'rawvideo', '/dev/full']],
])('tells the failure %s', async (ffmpegError, args) => {
  const cwd = mkdtempSync(join(tmpdir(), 'ffmpeg-failure-'));
  writeFileSync(join(cwd, 'junk.mp4'), 'junk');
  const run = await runFfmpeg(['-nostdin', '-y', '-v', 'error', ...args], { cwd });
  const failure = ffmpegFailure(run);
  expect(failure).toMatchObject({ ffmpegError, exitCode: expect.any(Number) });
  expect(failure.ffmpegLines).not.toMatch(/home|0x|repeated/);
});

test('tells how a run without a word was ended', () => {
  const run = { code: null, stderr: '\n' };
  expect(ffmpegFailure(run)).toEqual({ ffmpegError: 'none', stopped: 'killed', ffmpegLines: '' });
  expect(ffmpegFailure({ ...run, stalled: true })).toMatchObject({ stopped: 'stalled' });
});

test('keeps the beginning and the last line of many', () => {
  const lines = Array.from({ length: 30 }, (_, line) => `[mov @ 0x55${line}] ${line}`);
  const kept = ffmpegLines([...lines, lines[3], '    Last message repeated 2 times', ''].join('\r\n'));
  expect(kept).toHaveLength(20);
  expect(kept.slice(17)).toEqual(['[mov] 17', '[mov] 18', '[mov] 29']);
});
