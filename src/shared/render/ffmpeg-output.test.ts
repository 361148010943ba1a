import { expect, test } from 'vitest';
import { ffmpegVersion, listEncoders, parseProgress, readLoudness } from './ffmpeg-output.ts';

test('progress is read from the last complete values', () => {
  const text = 'out_time_us=N/A\nout_time_ms=1500000\nprogress=continue\nout_time=00:00:01.5\n';
  expect(parseProgress(text)).toEqual({ outTime: 1.5, done: false });
  expect(parseProgress('out_time_us=N/A\nprogress=end\n')).toEqual({ done: true });
});

test('of each loudness meter the last summary counts', () => {
  const summary = (meter: string, integrated: string, peak: string) =>
    `[ebur128@${meter} @ 0x55d] [info] Summary:\n\n  Integrated loudness:\n    I:  ${integrated} LUFS\n    Threshold: -30.1 LUFS\n${peak}`;
  const peak = '\n  True peak:\n    Peak:  -3.2 dBFS\n';
  const text = [
    summary('mix', '-70.0', '\n  True peak:\n    Peak:  -inf dBFS\n'),
    summary('mix', '-20.4', peak),
    summary('try0', '-inf', ''),
    summary('try1', 'garbled', peak),
  ].join('\n');
  expect([...readLoudness(text)]).toEqual([
    ['mix', { integrated: -20.4, truePeak: -3.2 }],
    ['try0', { integrated: Number.NEGATIVE_INFINITY, truePeak: Number.NEGATIVE_INFINITY }],
  ]);
});

test('what FFmpeg tells of itself', () => {
  const list = 'Encoders:\n V..... = Video\n ------\n V....D libx264              libx264 H.264\n A....D aac   AAC\n';
  expect([...listEncoders(list)]).toEqual(['libx264', 'aac']);
  expect(ffmpegVersion('ffmpeg version 5.1.9-0+deb12u1 Copyright (c)')).toBe('5.1.9-0+deb12u1');
});
