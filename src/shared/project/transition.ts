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
