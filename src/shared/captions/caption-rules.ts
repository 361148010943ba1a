import { z } from 'zod';

export const CAPTION_LENGTHS = ['word', 'short', 'medium', 'sentence', 'custom'] as const;
export type CaptionLength = (typeof CAPTION_LENGTHS)[number];

/** How heard words are grouped into captions. */
export const CaptionRulesSchema = z.object({
  words: z.int().min(1).max(10),
  /** Characters of one line. */
  chars: z.int().min(4).max(60),
  lines: z.literal([1, 2]),
  punctuation: z.boolean(),
  pauses: z.boolean(),
  /** The silence, in seconds, that starts a new caption while pauses is on. */
  pause: z.number().min(0.1).max(2),
  longest: z.number().min(0.5).max(10),
  shortest: z.number().min(0).max(2),
});
export type CaptionRules = z.infer<typeof CaptionRulesSchema>;

/** The rules of the short preset. */
export const DEFAULT_CAPTION_RULES: CaptionRules = {
  words: 2,
  chars: 12,
  lines: 1,
  punctuation: true,
  pauses: true,
  pause: 0.5,
  longest: 2,
  shortest: 0.3,
};
