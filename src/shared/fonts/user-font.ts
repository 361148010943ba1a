import { z } from 'zod';
import { recordsIn, type Understood } from '../repair.ts';

const FaceSchema = z.object({
  /** The file's name in the folder of the user's fonts. */
  file: z.string().min(1),
  weight: z.int().min(1).max(1000),
  /** The letters that this file has, as stylesheets write it; null stands for all. */
  unicodeRange: z.string().nullable(),
});

/** A family that the user added; texts and captions name it by `family`. */
const UserFontSchema = z.object({
  family: z.string().min(1),
  source: z.enum(['google', 'upload']),
  faces: z.array(FaceSchema).min(1),
});
export type UserFont = z.infer<typeof UserFontSchema>;
export type FontFace = UserFont['faces'][number];

/** In the order in which they were added. */
export interface FontsDocument {
  readonly version: 1;
  readonly fonts: readonly UserFont[];
}

/** Leaves out the families that cannot be read. */
export function parseFontsDocument(stored: unknown): Understood<FontsDocument> {
  const { value: fonts, isWhole } = recordsIn(stored, 'fonts', UserFontSchema);
  return { value: { version: 1, fonts }, isWhole };
}

/** A family of this name, whatever capitals it was typed in. */
export const familyNamed = (fonts: readonly UserFont[], family: string): UserFont | undefined =>
  fonts.find((font) => font.family.toLowerCase() === family.toLowerCase());
