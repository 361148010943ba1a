import { mkdtemp, rm } from 'node:fs/promises';
import { cpus, tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import {
  type EncoderMeasurements,
  EncoderMeasurementsSchema,
  type EncoderResult,
  type EncoderStatus,
} from '../../shared/render/encoder-ranking.ts';
import { benchmarkEncodeArgs, benchmarkSourceArgs } from '../../shared/render/encoder-test-args.ts';
import { encoderOrder } from '../../shared/render/encoders.ts';
import { ffmpegVersion, listEncoders } from '../../shared/render/ffmpeg-output.ts';
import type { Encoder } from '../../shared/settings/choices.ts';
import { readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { gpuDeviceIds } from '../core/machine-info.ts';
import { pushEvent } from '../core/push-event.ts';
import { currentSettings } from '../core/settings.ts';
import { inUserData } from '../core/user-data.ts';
import { devSetting } from '../dev-settings.ts';
import { runFfmpeg } from '../tools/ffmpeg.ts';
import { ToolMissingError } from '../tools/run-tool.ts';
import { CPU_BUSY_LIMIT, chooseEncoder, cpuBusyShare } from './encoder-choice.ts';

/** A new number makes every machine measure again. */
const TEST_VERSION = 2;
const CLIP_SECONDS = 20;
const RUN_TIMEOUT_MS = 300_000;
/** Shorter renders say more about getting started than about speed. */
const SHORTEST_RENDER = 5;
const REAL_SPEEDS_KEPT = 5;
const CPU_SAMPLE_MS = 250;

const file = () => inUserData('encoders.json');
let status: EncoderStatus = { state: 'not-measured' };
/** The application is quitting, which ends whatever runs: that says nothing about an encoder. */
const quitting = new AbortController();

export const currentEncoderStatus = (): EncoderStatus => status;

function setEncoderStatus(next: EncoderStatus) {
  status = next;
  pushEvent('encodersStatusChanged', next);
}

/** Finds out how fast this machine's encoders are, unless that is known already. */
export async function measureEncoders(): Promise<void> {
  if (devSetting('STROVIA_BENCHMARK') === 'off') return;
  const stored = EncoderMeasurementsSchema.safeParse(await readJsonFile(file())).data;
  const clipSeconds = Number(devSetting('STROVIA_BENCHMARK_SECONDS') ?? CLIP_SECONDS);
  const fingerprint = await readFingerprint(clipSeconds);
  if (!fingerprint) return setEncoderStatus({ state: 'no-ffmpeg' });
  if (stored?.fingerprint === fingerprint) return setEncoderStatus({ state: 'done', measurements: stored });

  const folder = await mkdtemp(join(tmpdir(), 'strovia-benchmark-'));
  try {
    const measurements = await measure(folder, {
      version: 1,
      fingerprint,
      measuredAt: now(),
      clipSeconds,
      results: {},
    });
    await writeJsonFile(file(), measurements);
    setEncoderStatus({ state: 'done', measurements });
  } catch (error) {
    setEncoderStatus(stored ? { state: 'done', measurements: stored } : { state: 'not-measured' });
    throw error;
  } finally {
    await rm(folder, { recursive: true, force: true });
  }
}

const now = () => new Date().toISOString();

/** What the measurements hold for; undefined without FFmpeg. */
async function readFingerprint(clipSeconds: number): Promise<string | undefined> {
  try {
    const { stdout } = await runFfmpeg(['-hide_banner', '-version'], { signal: quitting.signal });
    const version = ffmpegVersion(stdout) ?? 'unknown';
    return [version, (await gpuDeviceIds()).join(','), `${clipSeconds}s`, `test${TEST_VERSION}`].join('|');
  } catch (error) {
    if (error instanceof ToolMissingError) return undefined;
    throw error;
  }
}

async function measure(folder: string, empty: EncoderMeasurements): Promise<EncoderMeasurements> {
  const limits = { timeoutMs: RUN_TIMEOUT_MS, signal: quitting.signal };
  let measurements = empty;
  setEncoderStatus({ state: 'measuring', measurements });
  const known = listEncoders((await runFfmpeg(['-hide_banner', '-encoders'], limits)).stdout);
  const source = join(folder, 'source.mp4');
  const clip = await runFfmpeg(benchmarkSourceArgs(source, empty.clipSeconds), limits);
  if (clip.code !== 0) throw new Error(`benchmark clip failed: ${clip.stderr}`);

  for (const encoder of encoderOrder(process.platform)) {
    let result: EncoderResult = { ok: false, reason: 'not-in-ffmpeg' };
    if (known.has(encoder)) {
      const { code, ms } = await runFfmpeg(benchmarkEncodeArgs(source, encoder), limits);
      quitting.signal.throwIfAborted();
      result = code === 0 ? { ok: true, seconds: Math.round(ms / 10) / 100 } : { ok: false, reason: 'failed' };
    }
    measurements = { ...measurements, results: { ...measurements.results, [encoder]: result } };
    setEncoderStatus({ state: 'measuring', measurements });
  }
  return { ...measurements, measuredAt: now() };
}

export const stopMeasuringEncoders = () => quitting.abort();

/** Remembers how fast a real render was. */
export async function noteEncoderSpeed(encoder: Encoder, clipSeconds: number, encodeSeconds: number): Promise<void> {
  if (status.state !== 'done' || clipSeconds < SHORTEST_RENDER || encodeSeconds <= 0) return;
  const { real, ...measured } = status.measurements;
  const speeds = [...(real?.[encoder] ?? []), encodeSeconds / clipSeconds].slice(-REAL_SPEEDS_KEPT);
  const measurements = { ...measured, real: { ...real, [encoder]: speeds } };
  setEncoderStatus({ state: 'done', measurements });
  await writeJsonFile(file(), measurements);
}

/** The encoder for a render that starts now, and what usage events tell of the choice. */
export async function encoderChoiceNow() {
  const measurements = status.state === 'done' ? status.measurements : undefined;
  const before = cpus();
  await sleep(CPU_SAMPLE_MS);
  const share = cpuBusyShare(before, cpus());
  const cpuBusy = share > CPU_BUSY_LIMIT;
  const choice = currentSettings().encoder;
  return {
    cpuBusy,
    encoder: chooseEncoder({ choice, measurements, cpuBusy }),
    report: {
      encoderChoice: choice,
      cpuBusy,
      cpuPercentBefore: Math.round(share * 100),
      ...encoderTestProps(measurements),
    },
  };
}

function encoderTestProps(measurements: EncoderMeasurements | undefined): Record<string, number> {
  const results = Object.entries(measurements?.results ?? {});
  return Object.fromEntries(
    results.flatMap(([encoder, test]) => (test.ok ? [[`testSeconds_${encoder}`, test.seconds]] : [])),
  );
}
