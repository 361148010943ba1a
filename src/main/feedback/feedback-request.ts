import { z } from 'zod';
import {
  hasFeedback,
  MAX_FEEDBACK_CHARS,
  MAX_FEEDBACK_PICTURE_BYTES,
  MAX_FEEDBACK_PICTURES,
} from '../../shared/system/feedback-limits.ts';

const PictureSchema = z.instanceof(Uint8Array).refine((bytes) => bytes.length <= MAX_FEEDBACK_PICTURE_BYTES);

export const FeedbackRequestSchema = z
  .object({
    message: z.string().max(MAX_FEEDBACK_CHARS),
    pictures: z.array(PictureSchema).max(MAX_FEEDBACK_PICTURES),
    /** The screen that it was written on. */
    screen: z.string().max(40),
    /** The graphics card as the page knows it. */
    gpu: z.string().max(300).nullable(),
  })
  .refine(({ message, pictures }) => hasFeedback(message, pictures.length));
export type FeedbackRequest = z.infer<typeof FeedbackRequestSchema>;
