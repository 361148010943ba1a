import { z } from 'zod';
import { Share } from './fields.ts';

/** Left, top, right and bottom edge of the part in view, as shares of the source picture. */
export const CropSchema = z.tuple([Share, Share, Share, Share]);
export type CropBox = z.infer<typeof CropSchema>;
