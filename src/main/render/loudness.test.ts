import { mkdtempSync, rmSync, utimesSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ffmpeg } from '../../../tests/made-media.ts';
import { sampleAudio, sampleMedia, sampleProject } from '../../shared/project/samples.ts';
import { loudnessGain, refineLoudnessGain } from './loudness-gain.ts';

let folder = '';
let measureLoudness: typeof import('./loudness.ts').measureLoudness;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-loudness-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.resetModules();
  ({ measureLoudness } = await import('./loudness.ts'));
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

test.each([
  [
    { integrated: -20, truePeak: -10 },
    { gainDb: 6, limited: false },
  ],
  [
    { integrated: -20, truePeak: -5 },
    { gainDb: 6, limited: true },
  ],
  [
    { integrated: -50, truePeak: -45 },
    { gainDb: 30, limited: false },
  ],
  [
    { integrated: -8, truePeak: -1 },
    { gainDb: -6, limited: false },
  ],
  [{ integrated: -70, truePeak: -60 }, null],
])('the gain for %j', (mix, level) => {
  expect(loudnessGain(mix)).toEqual(level);
});

test.each([
  [[-15.2, -14.6, -13.9, -13.1], 7.86],
  [[-13.5, -13, -12.5, -12], 6],
  [[-15.1, -15, -15, -15], 9],
])('the gain behind the limiter, when the tries gave %j', (trials, gainDb) => {
  expect(refineLoudnessGain({ gainDb: 6, limited: true }, trials)).toEqual({ gainDb, limited: true });
});

const project = (path: string) =>
  sampleProject({ media: [sampleMedia({ kind: 'audio', path })], music: [sampleAudio({ duration: 3 })] });

test('the sound of an edit is measured once, until one of its files changes', async () => {
  const path = join(folder, 'quiet.wav');
  // Soft noise with a loud click, which only a limiter can hold when the rest gets louder.
  const clicks = 'aevalsrc=0.9*lt(mod(t\\,1)\\,0.0005)+0.02*(random(0)-0.5):s=48000:d=3';
  await ffmpeg('-f', 'lavfi', '-i', clicks, '-ac', '2', path);
  const stop = new AbortController();
  const cancelled = measureLoudness(project(path), stop.signal);
  const [one, other] = [measureLoudness(project(path)), measureLoudness(project(path))];
  stop.abort(new Error('cancelled'));
  await expect(cancelled).rejects.toThrow('cancelled');
  const level = await one;
  expect(level?.limited).toBe(true);
  expect(level?.gainDb).toBeGreaterThan(10);
  expect(await other).toBe(level);
  expect(await measureLoudness(project(path))).toBe(level);

  utimesSync(path, 1, 1);
  expect(await measureLoudness(project(path))).toEqual(level);
  expect(await measureLoudness(sampleProject())).toBeNull();
  await expect(measureLoudness(project(join(folder, 'gone.wav')))).rejects.toThrow('No such file');
});
