import type { SoundSpan } from './spans.ts';

/** Seconds that one flag of the mask stands for. */
const FRAME = 0.01;
/** Less contrast than this, in dB, doesn't tell speech from quiet. */
const LEAST_CONTRAST = 15;
/** Frames of quiet inside speech that are no pause, and frames that make one. */
const SHORTEST_DIP = 15;
const SHORTEST_PAUSE = 25;

/** Whether the sound is loud enough to be speech, for each hundredth of a second; null for one that is too even. */
export function speechMask(samples: Int16Array, rate: number): Uint8Array | null {
  const levels = frameLevels(samples, Math.max(1, Math.round(rate * FRAME)));
  const sorted = levels.toSorted();
  const floor = sorted[Math.floor(sorted.length * 0.1)] ?? 0;
  const top = sorted[Math.floor(sorted.length * 0.95)] ?? 0;
  if (top - floor < LEAST_CONTRAST) return null;
  const loud = floor + Math.max(10, 0.3 * (top - floor));
  const mask = Uint8Array.from(levels, (level) => (level > loud ? 1 : 0));
  for (const { from, to } of quietRuns(mask)) {
    if (to - from < SHORTEST_DIP && from > 0 && to < mask.length) mask.fill(1, from, to);
  }
  return mask;
}

/** In dB, of whole frames. */
function frameLevels(samples: Int16Array, size: number): Float64Array {
  const levels = new Float64Array(Math.floor(samples.length / size));
  for (let frame = 0; frame < levels.length; frame++) {
    let sum = 0;
    for (let at = frame * size; at < (frame + 1) * size; at++) {
      const sample = samples[at] as number;
      sum += sample * sample;
    }
    levels[frame] = 10 * Math.log10(sum / size / 32_768 ** 2 + 1e-12);
  }
  return levels;
}

function quietRuns(mask: Uint8Array): { from: number; to: number }[] {
  const runs = [];
  for (let from = mask.indexOf(0); from >= 0; ) {
    const next = mask.indexOf(1, from);
    const to = next < 0 ? mask.length : next;
    runs.push({ from, to });
    from = mask.indexOf(0, to);
  }
  return runs;
}

/** The pauses, in order. */
export const quietStretches = (mask: Uint8Array): SoundSpan[] =>
  quietRuns(mask)
    .filter(({ from, to }) => to - from >= SHORTEST_PAUSE)
    .map(({ from, to }) => ({ start: from * FRAME, end: to * FRAME }));
