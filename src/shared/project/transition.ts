import { z } from 'zod';
import { Length } from './fields.ts';

export const TRANSITION_LOOKS = [
  'crossfade',
  'black',
  'flash',
  'slide',
  'swipe',
  'zoom',
  'glitch',
  'shake',
  'blur',
  'cover',
  'pixelate',
] as const;
export type TransitionLook = (typeof TRANSITION_LOOKS)[number];

export const TRANSITION_DIRECTIONS = ['left', 'right', 'up', 'down'] as const;
export type TransitionDirection = (typeof TRANSITION_DIRECTIONS)[number];

export const TransitionSchema = z.object({
  look: z.enum(TRANSITION_LOOKS),
  duration: Length,
  direction: z.enum(TRANSITION_DIRECTIONS).exactOptional(),
});
export type Transition = z.infer<typeof TransitionSchema>;

/** The looks that move one way, with the way they move unless told otherwise. */
export const DIRECTED_LOOKS: Partial<Record<TransitionLook, TransitionDirection>> = {
  slide: 'left',
  swipe: 'left',
  cover: 'up',
};

export function directionOf({ look, direction }: Pick<Transition, 'look' | 'direction'>): TransitionDirection {
  return direction ?? DIRECTED_LOOKS[look] ?? 'left';
}

/** The lengths that edits give transitions, in seconds. */
export const TRANSITION_SECONDS = { default: 0.3, least: 0.1, most: 2 } as const;
