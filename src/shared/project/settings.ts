import { z } from 'zod';
import { CAPTION_LENGTHS, CaptionRulesSchema, DEFAULT_CAPTION_RULES } from './caption-rules.ts';
import { ColorField, Share } from './fields.ts';

export const ASPECTS = ['9:16', '1:1', '4:5', '16:9'] as const;
export type Aspect = (typeof ASPECTS)[number];
/** Width divided by height. */
export const ASPECT_RATIO: Record<Aspect, number> = { '9:16': 9 / 16, '1:1': 1, '4:5': 4 / 5, '16:9': 16 / 9 };

const FILLS = ['blur', 'color'] as const;
const VIDEO_SCALES = ['manual', 'fill', 'fit'] as const;
const CAPTION_Y_DEFAULT = 93;

/** An earlier fill named "fit" stands for a black one. */
export function withoutFit(value: unknown): unknown {
  if (typeof value !== 'object' || value === null || !('fill' in value) || value.fill !== 'fit') return value;
  return { ...value, fill: 'color', fillColor: '#000000' };
}

/** The fields themselves; the defaults are what a project from before a field existed looked like. */
export const settingsFields = {
  aspect: z.enum(ASPECTS),
  fill: z.enum(FILLS),
  fillColor: ColorField,
  masterVolume: z.number().min(0).max(2),
  // Releases up to 0.4.1 reject a project without it; nothing reads it any more.
  autoLoudness: z.literal(true).catch(true),
  captionSize: z.number().min(8).max(120),
  captionColor: ColorField,
  captionOpacity: z.number().min(0.1).max(1).default(1),
  captionLetterSpacing: z.number().min(-10).max(20).default(0),
  captionStroke: z.boolean().default(true),
  captionStrokeColor: ColorField.default('#000000'),
  captionStrokeWidth: z.number().min(0).max(20).default(2.9),
  captionBackgroundColor: ColorField.default('#000000'),
  captionBackgroundOpacity: Share.default(0.34),
  captionBackgroundPaddingX: z.number().min(0).max(40).default(10.5),
  captionBackgroundPaddingY: z.number().min(0).max(40).default(2.4),
  captionBackgroundRadius: z.number().min(0).max(60).default(5.4),
  captionShadow: z.boolean().default(false),
  captionShadowColor: ColorField.default('#000000'),
  captionShadowOpacity: Share.default(0.7),
  captionShadowBlur: z.number().min(0).max(60).default(14.4),
  captionShadowDistance: z.number().min(0).max(40).default(2.1),
  captionShadowAngle: z.number().min(-180).max(180).default(90),
  captionLength: z.enum(CAPTION_LENGTHS).default('medium'),
  captionRules: CaptionRulesSchema.default(DEFAULT_CAPTION_RULES),
  /** Seconds by which all captions are shown later than their words are heard. */
  captionOffset: z.number().min(-2).max(2).default(-0.15),
  captionBackground: z.boolean().default(true),
  captionBackgroundJoined: z.boolean().default(false),
  /** The bottom of the caption block, in percent of the frame's height. */
  captionY: z.number().default(CAPTION_Y_DEFAULT),
  captionX: z.number().default(50),
  captionCentred: z.boolean().default(true),
  captionCaps: z.boolean().default(false),
  captionFont: z.string().min(1).default('inter'),
  captionPop: z.boolean().default(false),
  videoScale: z.enum(VIDEO_SCALES).default('manual'),
  addCaptions: z.boolean().default(false),
};

export const SettingsSchema = z.preprocess(withoutFit, z.object(settingsFields));
export type ProjectSettings = z.infer<typeof SettingsSchema>;

/** The settings of a new project. */
export const DEFAULT_SETTINGS: ProjectSettings = {
  aspect: '9:16',
  fill: 'blur',
  fillColor: '#000000',
  masterVolume: 1,
  autoLoudness: true,
  captionSize: 32,
  captionColor: '#ffffff',
  captionOpacity: 1,
  captionLetterSpacing: 0,
  captionStroke: true,
  captionStrokeColor: '#000000',
  captionStrokeWidth: 2.9,
  captionBackgroundColor: '#000000',
  captionBackgroundOpacity: 0.34,
  captionBackgroundPaddingX: 10.5,
  captionBackgroundPaddingY: 2.4,
  captionBackgroundRadius: 5.4,
  captionShadow: false,
  captionShadowColor: '#000000',
  captionShadowOpacity: 0.7,
  captionShadowBlur: 14.4,
  captionShadowDistance: 2.1,
  captionShadowAngle: 90,
  captionLength: 'short',
  captionRules: DEFAULT_CAPTION_RULES,
  captionOffset: 0,
  captionBackground: false,
  captionBackgroundJoined: false,
  captionY: CAPTION_Y_DEFAULT,
  captionX: 50,
  captionCentred: true,
  captionCaps: true,
  captionFont: 'bebas',
  captionPop: true,
  videoScale: 'manual',
  addCaptions: false,
};

/** The fields that make up how captions look, as caption styles keep them. */
export const CAPTION_LOOK_KEYS = [
  'captionSize',
  'captionColor',
  'captionOpacity',
  'captionLetterSpacing',
  'captionStroke',
  'captionStrokeColor',
  'captionStrokeWidth',
  'captionBackgroundColor',
  'captionBackgroundOpacity',
  'captionBackgroundPaddingX',
  'captionBackgroundPaddingY',
  'captionBackgroundRadius',
  'captionShadow',
  'captionShadowColor',
  'captionShadowOpacity',
  'captionShadowBlur',
  'captionShadowDistance',
  'captionShadowAngle',
  'captionBackground',
  'captionBackgroundJoined',
  'captionY',
  'captionX',
  'captionCentred',
  'captionCaps',
  'captionFont',
  'captionPop',
] as const;
export type CaptionLook = Pick<ProjectSettings, (typeof CAPTION_LOOK_KEYS)[number]>;

export function captionLook(settings: CaptionLook): CaptionLook {
  return Object.fromEntries(CAPTION_LOOK_KEYS.map((key) => [key, settings[key]])) as CaptionLook;
}
