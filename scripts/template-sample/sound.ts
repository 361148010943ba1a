import { execFileSync } from 'node:child_process';
import { FRAMES_PER_SECOND, SECONDS, SHOTS } from './scene.ts';
import type { Sentence } from './speech.ts';

const RATE = 48_000;
const LENGTH = Math.round(SECONDS * RATE);

/** The notes of the bass, two seconds each, in Hz. */
const BASS = [55, 55, 65.41, 49];
/** Brings it all to about -16 LUFS. */
const GAIN = 2.1;

/** The speech alone, from which the streamer's mouth follows. */
export function speechOf(sentences: readonly Sentence[]): Float32Array {
  const speech = new Float32Array(LENGTH);
  for (const { file, start } of sentences) {
    const args = ['-v', 'error', '-i', file, '-ar', String(RATE), '-ac', '1', '-f', 'f32le', '-'];
    const { buffer, byteOffset, length } = execFileSync('ffmpeg', args, { maxBuffer: 2 ** 28 });
    const samples = new Float32Array(buffer.slice(byteOffset, byteOffset + length));
    const first = Math.round(start * RATE);
    for (const [index, sample] of samples.entries()) {
      if (first + index < LENGTH) speech[first + index] = (speech[first + index] ?? 0) + sample * 0.9;
    }
  }
  return speech;
}

/** From 0 to 1, frame by frame. */
export function loudnessOf(speech: Float32Array): number[] {
  const perFrame = RATE / FRAMES_PER_SECOND;
  return Array.from({ length: Math.round(SECONDS * FRAMES_PER_SECOND) }, (_, frame) => {
    const part = speech.subarray(frame * perFrame, (frame + 1) * perFrame);
    return Math.min(1, Math.hypot(...part) * (5 / Math.sqrt(part.length)));
  });
}

/** Lays the game's shots and a quiet beat under the speech; both channels of each sample in turn. */
export function mixed(speech: Float32Array): Float32Array {
  const shots = shotsSound();
  const both = new Float32Array(LENGTH * 2);
  for (let index = 0; index < LENGTH; index += 1) {
    const { beat, pad } = musicAt(index / RATE);
    const shot = shots[index] ?? 0;
    const middle = (speech[index] ?? 0) + beat;
    both[2 * index] = (middle + shot + pad) * GAIN;
    both[2 * index + 1] = (middle + shot * 0.8 - pad) * GAIN;
  }
  return both;
}

function musicAt(time: number) {
  const note = BASS[Math.floor(time / 2) % BASS.length] ?? 0;
  const tone = (pitch: number) => Math.sin(2 * Math.PI * pitch * time);
  const since = time % 0.5;
  const kick = Math.sin(2 * Math.PI * (45 + 60 * Math.exp(-since * 40)) * since) * Math.exp(-since * 14);
  return { beat: tone(note) * 0.05 + kick * 0.07, pad: (tone(note * 4) + tone(note * 6)) * 0.008 };
}

/** Noise that fades, the same in every run. */
function shotsSound(): Float32Array {
  const sound = new Float32Array(LENGTH);
  let seed = 7;
  const noise = () => {
    seed = (seed * 1_103_515_245 + 12_345) & 0x7fffffff;
    return (seed / 0x7fffffff) * 2 - 1;
  };
  for (const shot of SHOTS) {
    const first = Math.round(shot * RATE);
    let low = 0;
    for (let index = 0; index < RATE * 0.35 && first + index < LENGTH; index += 1) {
      low += 0.25 * (noise() - low);
      sound[first + index] = (sound[first + index] ?? 0) + low * Math.exp((-index / RATE) * 16) * 0.28;
    }
  }
  return sound;
}
