import type { Clip } from '../project/clip.ts';
import { type AudioItem, audioLevel, DUCK_LEVEL } from '../project/sound.ts';
import { clipEnd } from '../project/time.ts';
import type { EdgeWindow } from '../project/transition-windows.ts';
import { decimal, fixed } from './numbers.ts';
import type { Interval } from './sound-layers.ts';

export const SAMPLE_RATE = 48000;
/** What every sound is inside a graph. Filters that leave the channels open need it behind them. */
export const AUDIO_FORMAT = `aformat=sample_fmts=fltp:sample_rates=${SAMPLE_RATE}:channel_layouts=stereo`;
/** The first step of a clip's sound: what its file is late by becomes silence. */
export const CLIP_SOUND = `aresample=${SAMPLE_RATE}:first_pts=0`;
/** … and the last: the silence of a file whose sound has ended before the clip has no times, and would end the render. */
export const COUNTED = 'asetpts=N/SR/TB';

/** The highest true peak of rendered sound, in dB. */
export const CEILING_DB = -2;
const LIMITER = `alimiter=limit=${fixed(10 ** (CEILING_DB / 20), 4)}:attack=5:release=50:level=0:latency=1`;

/** The gain that brings an edit to the common loudness, and whether its peaks then need the limiter. */
export interface LoudnessLevel {
  gainDb: number;
  limited: boolean;
}

/** In renders the limiter works at four times the rate, where it sees the peaks between the samples too. */
export function loudnessFilter({ gainDb, limited }: LoudnessLevel, measuring = false): string {
  const gain = `volume=${fixed(gainDb, 2)}dB`;
  if (!limited) return gain;
  if (measuring) return `${gain},${LIMITER}`;
  return `${gain},aresample=${4 * SAMPLE_RATE},${LIMITER},aresample=${SAMPLE_RATE}`;
}

/** A clip's speed as filters; one tempo filter changes it by no more than half or double. */
export function speedAudio({ speed, keepPitch }: Pick<Clip, 'speed' | 'keepPitch'>): string[] {
  if (speed === 1) return [];
  if (!keepPitch) return [`asetrate=${Math.round(SAMPLE_RATE * speed)}`, `aresample=${SAMPLE_RATE}`];
  const steps: string[] = [];
  let rest = speed;
  for (; rest > 2; rest /= 2) steps.push(...tempo(2));
  for (; rest < 0.5; rest *= 2) steps.push(...tempo(0.5));
  return Math.abs(rest - 1) > 0.000001 ? [...steps, ...tempo(rest)] : steps;
}

/** Slowed down, a sound would be heard early: the filter repeats parts of it, and begins before them. */
function tempo(factor: number): string[] {
  const late = factor < 1 ? [`adelay=delays=${Math.round(1280 * (1 - factor))}S:all=1`] : [];
  return [...late, `atempo=${decimal(factor, 6)}`];
}

/** Moves one channel into the other, from -1 for all left to 1 for all right. */
function panFilter(pan: number): string {
  const angle = ((pan > 0 ? pan : pan + 1) * Math.PI) / 2;
  const [cos, sin] = [decimal(Math.cos(angle), 3), decimal(Math.sin(angle), 3)];
  return pan > 0 ? `pan=stereo|c0=${cos}*c0|c1=c1+${sin}*c0` : `pan=stereo|c0=c0+${cos}*c1|c1=${sin}*c1`;
}

/** Level, fades, place between the channels, place in time, and giving way to the main track. */
export function audioShape(item: AudioItem, sounding: readonly Interval[]): string[] {
  const { start, duration, pan } = item;
  const filters = [`volume=${decimal(audioLevel(item), 3)}`];
  const rise = Math.min(item.fadeIn, duration);
  const fall = Math.min(item.fadeOut, duration);
  if (rise > 0) filters.push(`afade=t=in:st=0:d=${decimal(rise, 3)}`);
  if (fall > 0) filters.push(`afade=t=out:st=${decimal(duration - fall, 3)}:d=${decimal(fall, 3)}`);
  if (pan !== 0) filters.push(panFilter(pan / 100));
  if (start > 0) filters.push(`adelay=delays=${Math.round(start * 1000)}:all=1`);
  const over = item.duck ? sounding.filter(([from, to]) => to > start && from < clipEnd(item)) : [];
  if (over.length > 0) {
    const spans = over.map(([from, to]) => `between(t\\,${decimal(from, 3)}\\,${decimal(to, 3)})`);
    // The volume changes between frames of sound only: short ones keep it on time.
    filters.push('asetnsamples=n=480:p=0', `volume=volume=if(${spans.join('+')}\\,${DUCK_LEVEL}\\,1):eval=frame`);
  }
  return filters;
}

/** The sound follows the picture out of black and into it. */
export function edgeSoundFilters(windows: readonly EdgeWindow[]): string[] {
  return windows.map(({ kind, from, to }) => {
    const direction = kind === 'opening' ? 'in' : 'out';
    return `afade=t=${direction}:st=${decimal(from, 4)}:d=${decimal(to - from, 4)}:curve=qsin`;
  });
}
