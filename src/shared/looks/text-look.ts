import { TEXT_DEFAULTS } from '../project/item-defaults.ts';
import type { TextItem } from '../project/text-item.ts';
import { captionFace, textFamily } from './caption-face.ts';
import {
  BUILT_IN_CAPTION_LOOKS,
  BUILT_IN_CAPTION_STYLES,
  type BuiltInCaptionStyle,
  type CaptionStyle,
  type PlacelessLook,
} from './caption-look.ts';

/** The fields of a text that a style sets. */
const TEXT_LOOK_KEYS = [
  'size',
  'color',
  'opacity',
  'weight',
  'letterSpacing',
  'lineHeight',
  'stroke',
  'strokeColor',
  'strokeWidth',
  'background',
  'backgroundColor',
  'backgroundOpacity',
  'backgroundPaddingX',
  'backgroundPaddingY',
  'backgroundRadius',
  'backgroundJoined',
  'shadow',
  'shadowColor',
  'shadowOpacity',
  'shadowBlur',
  'shadowDistance',
  'shadowAngle',
  'glow',
  'pop',
  'font',
  'caps',
] as const;
export type TextLook = Pick<TextItem, (typeof TEXT_LOOK_KEYS)[number]>;

function pickLook(item: TextLook): TextLook {
  return Object.fromEntries(TEXT_LOOK_KEYS.map((key) => [key, item[key]])) as TextLook;
}

function hasLook(item: TextLook, look: TextLook): boolean {
  return TEXT_LOOK_KEYS.every((key) => item[key] === look[key]);
}

export const DEFAULT_TEXT_LOOK = pickLook(TEXT_DEFAULTS);

/** Makes a text look like captions do. */
export function textLookFromCaption(look: PlacelessLook): TextLook {
  const face = captionFace(look.captionFont);
  return {
    size: look.captionSize,
    color: look.captionColor,
    opacity: look.captionOpacity,
    weight: face.weight,
    letterSpacing: look.captionLetterSpacing,
    lineHeight: face.lineHeight,
    // Captions have their outline only without a box; a text draws whatever it is set to.
    stroke: look.captionStroke && !look.captionBackground,
    strokeColor: look.captionStrokeColor,
    strokeWidth: look.captionStrokeWidth,
    background: look.captionBackground,
    backgroundColor: look.captionBackgroundColor,
    backgroundOpacity: look.captionBackgroundOpacity,
    backgroundPaddingX: look.captionBackgroundPaddingX,
    backgroundPaddingY: look.captionBackgroundPaddingY,
    backgroundRadius: look.captionBackgroundRadius,
    backgroundJoined: look.captionBackgroundJoined,
    shadow: look.captionShadow,
    shadowColor: look.captionShadowColor,
    shadowOpacity: look.captionShadowOpacity,
    shadowBlur: look.captionShadowBlur,
    shadowDistance: look.captionShadowDistance,
    shadowAngle: look.captionShadowAngle,
    glow: false,
    pop: look.captionPop,
    font: textFamily(look.captionFont),
    caps: look.captionCaps,
  };
}

export const BUILT_IN_TEXT_LOOKS: Readonly<Record<BuiltInCaptionStyle, TextLook>> = {
  tiktokOutline: textLookFromCaption(BUILT_IN_CAPTION_LOOKS.tiktokOutline),
  tiktokBox: textLookFromCaption(BUILT_IN_CAPTION_LOOKS.tiktokBox),
};

/** The style that a text shows: "default", a built-in one, or a saved one by its id; none when its look is its own. */
export function textStyleOf(text: TextLook, saved: readonly CaptionStyle[]): string | undefined {
  if (hasLook(text, DEFAULT_TEXT_LOOK)) return 'default';
  return (
    BUILT_IN_CAPTION_STYLES.find((style) => hasLook(text, BUILT_IN_TEXT_LOOKS[style])) ??
    saved.find(({ look }) => hasLook(text, textLookFromCaption(look)))?.id
  );
}
