import { once } from 'node:events';
import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { makeColourVideo } from '../../../tests/made-media.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { ffmpegFilterScriptOption, ffmpegSupportsRequestSize, runFfmpeg, runFfprobe, startFfmpeg } from './ffmpeg.ts';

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
  expect(code).not.toBe(0);
  expect(failureReason(stderr)).toBe('disk-full');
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

test('a list that names a film of this computer is no media, however it reaches FFmpeg', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'ffmpeg-'));
  // Some releases open whatever a list names, others ask for this.
  for (const tool of ['ffmpeg', 'ffprobe']) {
    const trusting = join(folder, tool);
    writeFileSync(trusting, `#!/bin/sh\nexec ${tool} -protocol_whitelist file,pipe "$@"\n`, { mode: 0o755 });
    vi.stubEnv(`STROVIA_${tool.toUpperCase()}`, trusting);
  }
  const film = await makeColourVideo(join(folder, 'private.ts'), ['red'], { seconds: 1 });
  const read = ['-c', 'copy', '-f', 'null', '-'];
  const path = join(folder, 'list.m3u8');
  for (const list of [
    `#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\n${film}\n#EXT-X-ENDLIST\n`,
    'ffconcat version 1.0\nfile private.ts\n',
  ]) {
    writeFileSync(path, list);
    const piped = startFfmpeg(['-i', 'pipe:0', ...read]);
    piped.stdin.end(list);
    const [code] = await once(piped, 'close');
    const codes = [code, (await runFfmpeg(['-i', path, ...read])).code, (await runFfprobe([path])).code];
    expect(codes.includes(0)).toBe(false);
  }
});
