import { z } from 'zod';
import { clamp } from '../clamp.ts';
import { IdField } from '../project/fields.ts';
import {
  CAPTION_LOOK_KEYS,
  type CaptionLook,
  captionLook,
  DEFAULT_SETTINGS,
  settingsFields,
} from '../project/settings.ts';
import { recordsIn, type Understood } from '../repair.ts';

/** Captions may stand anywhere, but a saved look holds them where they can be seen. */
const heldWithin = (least: number, most: number) => z.number().transform((value) => clamp(value, least, most));

/** A look saved for other projects. Only what older looks lack may be missing. */
export const CaptionLookSchema = z.object({
  captionSize: settingsFields.captionSize,
  captionColor: settingsFields.captionColor,
  captionOpacity: settingsFields.captionOpacity.unwrap(),
  captionLetterSpacing: settingsFields.captionLetterSpacing.unwrap(),
  captionStroke: settingsFields.captionStroke.unwrap(),
  captionStrokeColor: settingsFields.captionStrokeColor.unwrap(),
  captionStrokeWidth: settingsFields.captionStrokeWidth.unwrap(),
  captionBackgroundColor: settingsFields.captionBackgroundColor.unwrap(),
  captionBackgroundOpacity: settingsFields.captionBackgroundOpacity.unwrap(),
  captionBackgroundPaddingX: settingsFields.captionBackgroundPaddingX,
  captionBackgroundPaddingY: settingsFields.captionBackgroundPaddingY,
  captionBackgroundRadius: settingsFields.captionBackgroundRadius,
  captionShadow: settingsFields.captionShadow.unwrap(),
  captionShadowColor: settingsFields.captionShadowColor,
  captionShadowOpacity: settingsFields.captionShadowOpacity,
  captionShadowBlur: settingsFields.captionShadowBlur,
  captionShadowDistance: settingsFields.captionShadowDistance,
  captionShadowAngle: settingsFields.captionShadowAngle,
  captionBackground: settingsFields.captionBackground.unwrap(),
  captionBackgroundJoined: settingsFields.captionBackgroundJoined,
  captionY: heldWithin(10, 100),
  captionX: heldWithin(0, 100),
  captionCentred: settingsFields.captionCentred.unwrap(),
  captionCaps: settingsFields.captionCaps.unwrap(),
  captionFont: settingsFields.captionFont.unwrap(),
  captionPop: settingsFields.captionPop.unwrap(),
});

/** A caption look that the user saved under a name. */
const CaptionStyleSchema = z.object({
  id: IdField,
  name: z.string().min(1),
  /** Unix time in milliseconds of the last save or change. */
  updatedAt: z.number(),
  look: CaptionLookSchema,
});
export type CaptionStyle = z.infer<typeof CaptionStyleSchema>;

/** The saved caption styles, the newest first. */
export interface CaptionStylesDocument {
  version: 1;
  styles: CaptionStyle[];
}

/** Leaves out the styles that cannot be read. */
export function parseCaptionStyles(stored: unknown): Understood<CaptionStylesDocument> {
  const { value: styles, isWhole } = recordsIn(stored, 'styles', CaptionStyleSchema);
  return { value: { version: 1, styles }, isWhole };
}

export const DEFAULT_CAPTION_LOOK = captionLook(DEFAULT_SETTINGS);

const PLACE_KEYS = ['captionY', 'captionX', 'captionCentred'] as const;

/** A look that leaves the captions where they are. */
export type PlacelessLook = Omit<CaptionLook, (typeof PLACE_KEYS)[number]>;

export const BUILT_IN_CAPTION_STYLES = ['tiktokOutline', 'tiktokBox'] as const;
export type BuiltInCaptionStyle = (typeof BUILT_IN_CAPTION_STYLES)[number];

const { captionY, captionX, captionCentred, ...DEFAULT_PLACELESS } = DEFAULT_CAPTION_LOOK;

const TIKTOK: PlacelessLook = {
  ...DEFAULT_PLACELESS,
  captionSize: 21,
  captionStroke: true,
  captionStrokeWidth: 1.9,
  captionBackgroundPaddingX: 9,
  captionBackgroundPaddingY: 2.5,
  captionBackgroundRadius: 5.5,
  captionBackground: false,
  captionBackgroundJoined: true,
  captionShadow: false,
  captionCaps: false,
  captionFont: 'tiktok',
  captionPop: false,
};

export const BUILT_IN_CAPTION_LOOKS: Readonly<Record<BuiltInCaptionStyle, PlacelessLook>> = {
  tiktokOutline: TIKTOK,
  tiktokBox: {
    ...TIKTOK,
    captionColor: '#000000',
    // Hidden behind the box; without it, the black letters stay readable.
    captionStrokeColor: '#ffffff',
    captionBackground: true,
    captionBackgroundColor: '#ffffff',
    captionBackgroundOpacity: 1,
  },
};

export function isDefaultCaptionLook(settings: CaptionLook): boolean {
  return CAPTION_LOOK_KEYS.every((key) => settings[key] === DEFAULT_CAPTION_LOOK[key]);
}

/** The built-in style that the captions show, wherever they stand. */
export function builtInCaptionStyle(settings: CaptionLook): BuiltInCaptionStyle | undefined {
  return BUILT_IN_CAPTION_STYLES.find((style) => {
    const look: Partial<CaptionLook> = BUILT_IN_CAPTION_LOOKS[style];
    return CAPTION_LOOK_KEYS.every((key) => !(key in look) || look[key] === settings[key]);
  });
}
