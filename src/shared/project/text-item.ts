import { z } from 'zod';
import { ColorField, IdField, Length, Seconds, Share } from './fields.ts';
import { LayerRow } from './overlay.ts';

const TEXT_WEIGHTS = [400, 600, 700, 800, 900] as const;
export const TEXT_ALIGNS = ['left', 'center', 'right'] as const;

/** A text on the frame. Sizes of lettering are frame units: 1/300 of the frame's width. */
export const TextSchema = z.object({
  id: IdField,
  start: Seconds,
  duration: Length,
  /** Texts that overlap in time never share a track; older documents are read by it. */
  track: z.int().min(0).default(0),
  row: LayerRow.exactOptional(),
  /** The main-track clip whose start and length the text copies. */
  followClipId: IdField.nullable().default(null),
  text: z.string(),
  x: z.number(),
  y: z.number(),
  w: Length,
  rotation: z.number(),
  opacity: Share,
  size: Length,
  color: ColorField,
  weight: z.literal(TEXT_WEIGHTS),
  align: z.enum(TEXT_ALIGNS),
  stroke: z.boolean(),
  strokeColor: ColorField,
  strokeWidth: z.number().min(0),
  background: z.boolean(),
  backgroundColor: ColorField,
  backgroundOpacity: Share,
  backgroundPaddingX: z.number().min(0).max(40).default(9),
  backgroundPaddingY: z.number().min(0).max(40).default(5),
  backgroundRadius: z.number().min(0).max(60).default(5),
  backgroundJoined: z.boolean().default(false),
  shadow: z.boolean(),
  shadowColor: ColorField.default('#000000'),
  shadowOpacity: Share.default(0.6),
  shadowBlur: z.number().min(0).max(60).default(11),
  shadowDistance: z.number().min(0).max(40).default(2),
  shadowAngle: z.number().min(-180).max(180).default(90),
  letterSpacing: z.number().min(-10).max(20).default(0),
  lineHeight: z.number().min(0.7).max(2).default(1.05),
  glow: z.boolean().default(false),
  pop: z.boolean().default(false),
  /** The letters shrink, not below minSize, until the text fits in this many lines. */
  maxLines: z.int().min(1).max(8).default(3),
  minSize: Length.default(18),
  font: z.string().min(1).default('Inter'),
  caps: z.boolean().default(false),
  fromTemplate: z.string().nullable().default(null),
  givenDuration: Length.exactOptional(),
  /** The clip's note replaces this template text. */
  fillsWithNote: z.boolean().default(false),
  /** The user turned filling with the note off for this text. */
  keepsOwnWords: z.boolean().default(false),
  /** The template's own words, while the text shows the note. */
  wordsUnderNote: z.string().exactOptional(),
});
export type TextItem = z.infer<typeof TextSchema>;

export function parseTextItem(value: unknown): TextItem | undefined {
  return TextSchema.safeParse(value).data;
}
