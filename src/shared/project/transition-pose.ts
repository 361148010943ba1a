import { clamp } from '../clamp.ts';
import { GLITCH_RATE, type GlitchBand, glitchBands, jumpAt, noise, SHAKE_RATE } from './glitch.ts';
import { directionOf, type Transition, type TransitionDirection } from './transition.ts';

/** How one of a transition's two pictures looks at a moment. Lengths are shares of the frame's width. */
export interface Pose {
  opacity: number;
  /** Displacement in frame widths and frame heights; down is positive. */
  x: number;
  y: number;
  /** Size about the frame's centre. */
  scale: number;
  /** Degrees, clockwise. */
  rotate: number;
  blur: number;
  /** Red moves right, green and blue move left by it. */
  split: number;
  bands: readonly GlitchBand[];
  /** The blocks' size. */
  pixel: number;
  /** Colours are multiplied by what this leaves of 1. */
  dim: number;
}

export const STILL: Pose = {
  opacity: 1,
  x: 0,
  y: 0,
  scale: 1,
  rotate: 0,
  blur: 0,
  split: 0,
  bands: [],
  pixel: 0,
  dim: 0,
};
export const HIDDEN: Pose = { ...STILL, opacity: 0 };

/** Over black: the outgoing picture, the incoming one over it, and white over both. */
export interface TransitionPose {
  a: Pose;
  b: Pose;
  white: number;
}

const share = (x: number) => clamp(x, 0, 1);
const ease = (p: number) => (p < 0.5 ? 4 * p ** 3 : 1 - (2 - 2 * p) ** 3 / 2);
const easeIn = (p: number) => p ** 3;
const easeOut = (p: number) => 1 - (1 - p) ** 3;

function smooth(from: number, to: number, x: number): number {
  const t = share((x - from) / (to - from));
  return t ** 2 * (3 - 2 * t);
}

const VECTORS: Record<TransitionDirection, { x: number; y: number }> = {
  left: { x: -1, y: 0 },
  right: { x: 1, y: 0 },
  up: { x: 0, y: -1 },
  down: { x: 0, y: 1 },
};

/** The preview, the render and the samples all move by this; seconds count from the start of the transition. */
export function transitionPose(
  transition: Pick<Transition, 'look' | 'direction'>,
  p: number,
  seconds: number,
): TransitionPose {
  const way = VECTORS[directionOf(transition)];
  const along = (distance: number) => ({ x: way.x * distance, y: way.y * distance });
  const pose = (a: Partial<Pose>, b: Partial<Pose>): TransitionPose => ({
    a: { ...STILL, ...a },
    b: { ...STILL, ...b },
    white: 0,
  });
  const swap = (shown: Partial<Pose>) => (p < 0.5 ? pose(shown, HIDDEN) : pose(HIDDEN, shown));
  const eased = ease(share(p));
  /** Rises to 1 at the middle and falls again. */
  const swell = Math.sin(Math.PI * share(p));

  switch (transition.look) {
    case 'crossfade':
      return pose({}, { opacity: share(p) });
    case 'black':
      return pose({ opacity: share(1 - 2 * p) }, { opacity: share(2 * p - 1) });
    case 'flash':
      return { ...swap({}), white: share(1 - Math.abs(p - 0.5) / 0.5) ** 1.6 };
    case 'slide':
      return pose(along(eased), along(eased - 1));
    case 'swipe': {
      const moved = p < 0.5 ? 16 * p ** 5 : 1 - (2 - 2 * p) ** 5 / 2;
      const blur = 0.07 * swell;
      return pose({ ...along(moved), blur }, { ...along(moved - 1), blur });
    }
    case 'zoom': {
      const mixed = smooth(0.42, 0.58, p);
      const out = share(2 * p);
      const into = share(2 * p - 1);
      return pose(
        { scale: 1 + 1.6 * easeIn(out), blur: 0.05 * out, opacity: 1 - mixed },
        { scale: 1 + 0.7 * (1 - easeOut(into)), blur: 0.05 * (1 - into), opacity: mixed },
      );
    }
    case 'glitch': {
      const step = jumpAt(seconds, GLITCH_RATE);
      return swap({
        split: 0.012 * swell * (noise(step) > 0.5 ? 1 : -1),
        bands: glitchBands(step, swell),
        x: 0.03 * swell * (noise(step + 50) - 0.5),
      });
    }
    case 'shake': {
      const step = jumpAt(seconds, SHAKE_RATE);
      const strength = swell ** 0.8;
      return swap({
        scale: 1.12,
        x: 0.12 * strength * (noise(step) - 0.5),
        y: 0.07 * strength * (noise(step + 99) - 0.5),
        rotate: 4.5 * strength * (noise(step + 7) - 0.5),
        blur: 0.015 * strength,
      });
    }
    case 'blur':
      return pose({ blur: 0.09 * eased }, { blur: 0.09 * (1 - eased), opacity: smooth(0.25, 0.75, p) });
    case 'cover':
      return pose({ ...along(0.08 * eased), dim: 0.5 * eased }, along(eased - 1));
    case 'pixelate':
      return swap({ pixel: swell ** 2 / 9 });
  }
}
