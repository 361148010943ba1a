import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ffmpeg, heardSound, makeColourVideo, SAMPLE_RATE, toneLevel } from '../../../tests/made-media.ts';
import type { Project } from '../project/document.ts';
import { sampleAudio, sampleClip, sampleMedia, sampleOverlay, sampleProject } from '../project/samples.ts';
import { DEFAULT_SETTINGS } from '../project/settings.ts';
import { buildRender, type RenderOptions } from './render-graph.ts';
import { audioGainAt, soundIntervals } from './sound-layers.ts';

let folder = '';
const file = (name: string) => join(folder, name);
/** The amplitude of FFmpeg's test tones, which are mono, on each of two channels. */
const FULL = Math.SQRT1_2 / 8;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'strovia-sounds-'));
  await Promise.all([
    makeColourVideo(file('low.mp4'), ['red'], { seconds: 4, tone: 500 }),
    makeColourVideo(file('high.mp4'), ['blue'], { seconds: 4, tone: 2000 }),
    ffmpeg('-f', 'lavfi', '-i', 'sine=frequency=5000:sample_rate=48000:duration=4', file('music.wav')),
  ]);
});
afterAll(() => rm(folder, { recursive: true }));

const media = () => [
  sampleMedia({ id: 'low', path: file('low.mp4'), fps: 30 }),
  sampleMedia({ id: 'high', path: file('high.mp4'), fps: 30 }),
  sampleMedia({ id: 'music', kind: 'audio', path: file('music.wav') }),
  sampleMedia({ id: 'silent', path: file('low.mp4'), hasAudio: false }),
];

async function sound(given: Partial<Project>, options: RenderOptions = {}) {
  const graph = buildRender(sampleProject({ media: media(), ...given }), options, { sound: true });
  if (!graph) throw new Error('There is nothing to hear');
  const [left, right] = await heardSound(graph);
  const level = (tone: number, at: number, channel = left) => toneLevel(channel, tone, at - 0.01, at + 0.01) / FULL;
  return { left, right, level, seconds: left.length / SAMPLE_RATE };
}

test('through a transition one sound falls as the other rises, both as loud together as one', async () => {
  const { level, seconds } = await sound({
    video: [
      sampleClip({ mediaId: 'low', in: 1, duration: 1, transition: { look: 'slide', duration: 0.4 } }),
      // Half of its part before the cut lies before the start of the file.
      sampleClip({ id: 'high', mediaId: 'high', start: 1, in: 0.1, duration: 1 }),
    ],
  });
  expect(seconds).toBe(2);
  for (const time of [0.5, 0.75, 0.85, 0.95, 1.05, 1.15, 1.3]) {
    const progress = Math.min(1, Math.max(0, (time - 0.8) / 0.4));
    expect(level(500, time), `500 Hz at ${time}`).toBeCloseTo(Math.cos((progress * Math.PI) / 2), 1);
    const high = time < 0.9 ? 0 : Math.sin((progress * Math.PI) / 2);
    expect(level(2000, time), `2000 Hz at ${time}`).toBeCloseTo(high, 1);
  }
});

test('clips keep their length at every speed, and their pitch unless told otherwise', async () => {
  const { level, seconds } = await sound({
    video: [
      sampleClip({ mediaId: 'low', duration: 0.51, speed: 4 }),
      sampleClip({ id: 'deep', mediaId: 'low', start: 0.51, duration: 0.5, speed: 0.5, keepPitch: false }),
      sampleClip({ id: 'quiet', mediaId: 'high', start: 1.25, duration: 0.5, volume: 0.5 }),
      sampleClip({ id: 'silent', mediaId: 'silent', start: 1.75, duration: 0.5 }),
    ],
  });
  expect(seconds).toBe(2.25);
  expect(level(500, 0.3)).toBeCloseTo(1, 1);
  expect(level(250, 0.8)).toBeCloseTo(1, 1);
  expect([level(500, 1.1), level(2000, 1.1)]).toEqual([expect.closeTo(0, 1), expect.closeTo(0, 1)]);
  expect(level(2000, 1.5)).toBeCloseTo(0.5, 1);
  expect(level(500, 2)).toBeCloseTo(0, 1);
});

test('where the sound of a file has ended its clip is silent, and the next one is heard', async () => {
  const { level, seconds } = await sound({
    video: [
      sampleClip({ mediaId: 'low', in: 4.5, duration: 0.5 }),
      sampleClip({ id: 'high', mediaId: 'high', start: 0.5, duration: 0.5 }),
    ],
  });
  expect(seconds).toBe(1);
  expect([level(500, 0.3), level(2000, 0.7)]).toEqual([expect.closeTo(0, 1), expect.closeTo(1, 1)]);
});

test('a beep in slow motion is heard when it is due', async () => {
  // Noise under the beep: digital silence would hide what the slowing filter moves.
  const beep = 'aevalsrc=0.4*sin(2000*PI*t)*between(t\\,1\\,1.1)+0.01*(random(0)-0.5):s=48000:d=3';
  await ffmpeg('-f', 'lavfi', '-i', beep, file('beep.wav'));
  const beeps = [sampleMedia({ path: file('beep.wav') })];
  const { left } = await sound({ media: beeps, video: [sampleClip({ in: 0.3, duration: 2, speed: 0.5 })] });
  const heard = left.findIndex((value) => Math.abs(value) > 0.1) / SAMPLE_RATE;
  expect(Math.abs(heard - 1.4)).toBeLessThan(0.02);
});

test('music follows its level, fades, side and place, and gives way to speech', async () => {
  const music = sampleAudio({
    mediaId: 'music',
    start: 0.2,
    duration: 2,
    volume: 1.2,
    gainDb: -6,
    fadeIn: 0.4,
    fadeOut: 1,
  });
  const project = sampleProject({
    media: media(),
    video: [sampleClip({ mediaId: 'low', start: 1, duration: 0.6 })],
    music: [{ ...music, pan: 50, duck: true }],
    overlays: [sampleOverlay({ mediaId: 'high', in: 1, start: 2, duration: 0.5, volume: 0.5 })],
  });
  const { level, right, seconds } = await sound(project);
  expect(seconds).toBe(2.5);
  const sounding = soundIntervals(project);
  for (const time of [0.1, 0.4, 0.8, 1.05, 1.5, 1.7, 2.1, 2.3]) {
    const gain = audioGainAt({ ...music, duck: true }, time, sounding);
    // Half to the right: the left channel keeps what the cosine of an eighth turn leaves, the right one gains the rest.
    expect(level(5000, time), `left at ${time}`).toBeCloseTo(gain * Math.SQRT1_2, 1);
    expect(level(5000, time, right), `right at ${time}`).toBeCloseTo(gain * (1 + Math.SQRT1_2), 1);
  }
  expect(level(2000, 2.2)).toBeCloseTo(0.5, 1);
});

test.each(['song.mp3', 'song.opus'])('%s goes on without a hole where it was split', async (name) => {
  await ffmpeg('-i', file('music.wav'), '-b:a', '64k', file(name));
  const half = sampleAudio({ mediaId: 'song', duration: 1 });
  const { level } = await sound({
    media: [sampleMedia({ id: 'song', kind: 'audio', path: file(name) })],
    music: [half, { ...half, id: 'half', start: 1, in: 1.003 }],
  });
  for (const time of [0.9, 1.012, 1.03, 1.1]) expect(level(5000, time), `at ${time}`).toBeGreaterThan(0.9);
});

test('the gain comes before the master volume, and the ends of the edit fade', async () => {
  const { level } = await sound(
    {
      settings: { ...DEFAULT_SETTINGS, masterVolume: 0.5 },
      video: [sampleClip({ mediaId: 'low', duration: 2 })],
      opening: { look: 'black', duration: 0.5 },
    },
    { loudness: { gainDb: 30, limited: true } },
  );
  // The limiter holds the tone at -2 dB whatever the gain was; half of that is left.
  expect(level(500, 1) * FULL).toBeCloseTo(0.7943 / 2, 2);
  expect(level(500, 0.25) / level(500, 1)).toBeCloseTo(Math.SQRT1_2, 1);
});
