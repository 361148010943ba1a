import { z } from 'zod';
import {
  BandField,
  CamPlaceSchema,
  FACECAM_LAYOUTS,
  TEMPLATE_FACECAM,
  type TemplateFacecam,
} from '../project/facecam.ts';
import { ColorField, droppingBad, SafeIdSchema } from '../project/fields.ts';
import { LookSchema } from './look.ts';
import { ImageSchema, TimingSchema } from './template-image.ts';

export const TEMPLATE_ICONS = [
  'game-controller',
  'microphone',
  'fire',
  'star',
  'heart',
  'lightning',
  'trophy',
  'chat-circle',
  'music-note',
  'camera',
  'crown',
  'film-strip',
  'smiley',
  'sparkle',
] as const;

/** The most characters of a category. */
export const CATEGORY_MAX = 30;

/** A text or a shape, without what only an item of a project has; its fields are checked when it is applied. */
const TemplateItemSchema = z.object({ item: z.record(z.string(), z.unknown()), timing: TimingSchema });
export type TemplateItem = z.infer<typeof TemplateItemSchema>;

const lookFields = {
  look: LookSchema,
  images: z.array(ImageSchema),
  texts: z.array(TemplateItemSchema),
  shapes: z.array(TemplateItemSchema).default([]),
};

/** The look for clips with a facecam in use. */
const CamLookSchema = z.object({
  ...lookFields,
  layout: z.enum(FACECAM_LAYOUTS),
  band: BandField,
  /** Of each cam of a block in the free layout; null leaves the cam where the split layout shows it. */
  places: z.array(CamPlaceSchema.nullable()).default([]),
});
export type CamLook = z.infer<typeof CamLookSchema>;

/** A look that can be put on any clip. What this release does not know of its badge, it merely loses. */
export const TemplateSchema = droppingBad(
  'facecam',
  z.enum(TEMPLATE_FACECAM),
  z.object({
    id: SafeIdSchema,
    name: z.string().min(1),
    favorite: z.boolean().default(false),
    color: ColorField.nullable().default(null).catch(null),
    icon: z.enum(TEMPLATE_ICONS).nullable().default(null).catch(null),
    category: z.string().max(CATEGORY_MAX).default('').catch(''),
    /** Unix time in milliseconds. */
    updatedAt: z.number(),
    /** The look for clips without a facecam in use, and the only one of a template from before there were two. */
    ...lookFields,
    /** Null stands for the same look, with the cams in the split layout. */
    withCam: CamLookSchema.nullable().default(null),
    /** Which of the two its clips get; absent on templates from before there was a choice. */
    facecam: z.enum(TEMPLATE_FACECAM).exactOptional(),
  }),
);
export type Template = z.infer<typeof TemplateSchema>;

/** The choice of a template, or the one that a project's template had when it was applied. */
export function facecamChoice({ facecam }: { facecam?: TemplateFacecam }): TemplateFacecam {
  return facecam ?? 'with';
}

/** Names one look of a template among the versions that a project keeps. */
export function versionKey(templateId: string, withCam: boolean): string {
  return `${templateId}/${withCam ? 'cam' : 'plain'}`;
}
