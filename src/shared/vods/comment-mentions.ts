import { z } from 'zod';

/** A time that a comment names, with the words beside it. */
export const CommentMentionSchema = z.object({
  /** Seconds into the VOD. */
  time: z.number().min(0),
  quote: z.string(),
  likes: z.number(),
  /** Which comment it is from; one can name several times. */
  comment: z.int().min(0),
});
export type CommentMention = z.infer<typeof CommentMentionSchema>;
