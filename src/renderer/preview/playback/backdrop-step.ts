import { clamp } from '../../../shared/clamp.ts';

/** All in seconds of the source, but for the offsets, which are in seconds as they pass. */
const JUMP = 0.3;
const IN_STEP = 0.02;
const GAIN = 5;
const MOST = 0.5;
const FASTEST = 16;
/** A backdrop that can't play any faster may be late by this. */
const FRAME = 1 / 30;

/** How the blurred backdrop keeps up with the picture that it fills in for: most often by playing a little faster or slower. */
export function backdropStep(
  picture: number,
  backdrop: number,
  pace: number,
  took: number,
): { kind: 'seek'; to: number } | { kind: 'rate'; rate: number } {
  const off = (backdrop - picture) / pace;
  // To where the picture will be by then.
  const seek = { kind: 'seek', to: picture + took * pace } as const;
  if (Math.abs(off) > JUMP) return seek;
  if (Math.abs(off) <= IN_STEP) return { kind: 'rate', rate: pace };
  const rate = Math.min(FASTEST, pace * (1 - clamp(GAIN * off, -MOST, MOST)));
  return rate <= pace && off < -FRAME ? seek : { kind: 'rate', rate };
}
