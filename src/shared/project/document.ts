import { z } from 'zod';
import { CaptionSchema, CaptionWordSchema, HeldCaptionSchema } from './caption.ts';
import { ClipSchema } from './clip.ts';
import { FacecamSchema, TEMPLATE_FACECAM } from './facecam.ts';
import { droppingBad, IdField, Length } from './fields.ts';
import { MediaSchema } from './media.ts';
import { OffcutSchema } from './offcut.ts';
import { OverlaySchema } from './overlay.ts';
import { SettingsSchema } from './settings.ts';
import { ShapeSchema } from './shape.ts';
import { AudioSchema } from './sound.ts';
import { SPOKEN_LANGUAGES } from './spoken-languages.ts';
import { TextSchema } from './text-item.ts';
import { TransitionSchema } from './transition.ts';
import { VersionSchema } from './version.ts';

/** The template a project wears. */
const TemplateRefSchema = droppingBad(
  'facecam',
  z.enum(TEMPLATE_FACECAM),
  z.object({
    id: IdField,
    /** The look for clips with a facecam in use was applied. */
    withCam: z.boolean(),
    /** The template's choice when it was applied; absent on templates from before there was one. */
    facecam: z.enum(TEMPLATE_FACECAM).exactOptional(),
  }),
);

/** Earlier releases stored a placeholder block while cams were still being looked for. */
const withoutPlaceholders = (blocks: unknown) =>
  Array.isArray(blocks) ? blocks.filter((block) => block?.checking !== true) : blocks;

const SpokenLanguage = z.enum(SPOKEN_LANGUAGES).nullable();

/** One edit. It is valid or unreadable as a whole; fields that it does not list are dropped. */
export const ProjectSchema = z.object({
  version: z.literal(1),
  id: IdField,
  name: z.string(),
  streamerId: z.string().nullable().default(null),
  /** What the user typed when the clip was captured; template texts can show it. */
  note: z.string().nullable().default(null),
  settings: SettingsSchema,
  media: z.array(MediaSchema),
  /** The main track. */
  video: z.array(ClipSchema),
  /** Where the main track ended before it was emptied, for what covers all of it. */
  emptiedEnd: Length.exactOptional(),
  overlays: z.array(OverlaySchema).default([]),
  texts: z.array(TextSchema).default([]),
  shapes: z.array(ShapeSchema).default([]),
  captions: z.array(CaptionSchema).default([]),
  heldCaptions: z.array(HeldCaptionSchema).default([]).catch([]),
  /** What the automatic captions came from: a speech model, "youtube" or "youtube-subtitles". */
  captionsModel: z.string().nullable().default(null),
  captionsLanguage: SpokenLanguage.default(null).catch(null),
  captionsSpokenLanguage: SpokenLanguage.default(null).catch(null),
  captionWords: z.array(CaptionWordSchema).default([]),
  music: z.array(AudioSchema).default([]),
  sfx: z.array(AudioSchema).default([]),
  facecams: z.preprocess(withoutPlaceholders, z.array(FacecamSchema).default([])),
  /** Videos in which cams were looked for, so that blocks the user removed do not come back. */
  facecamsChecked: z.array(z.string()).default([]),
  /** The latest first. */
  offcuts: z.array(OffcutSchema).default([]).catch([]),
  fitTimeline: z.boolean().default(false),
  captionsOnOpen: z.boolean().default(false),
  template: TemplateRefSchema.nullable().default(null),
  versions: z.record(z.string(), VersionSchema).exactOptional(),
  opening: TransitionSchema.exactOptional(),
  ending: TransitionSchema.exactOptional(),
});
export type Project = z.infer<typeof ProjectSchema>;

/** The item lists of a project. */
export const LANES = ['video', 'overlays', 'texts', 'shapes', 'captions', 'music', 'sfx', 'facecams'] as const;
export type Lane = (typeof LANES)[number];
/** What is added to the footage; facecam blocks only lay it out. */
export const ADDED_LANES = LANES.filter((lane) => lane !== 'video' && lane !== 'facecams');
export type Item = Project[Lane][number];
/** An item with the lane that it belongs to. */
export type LaneItem = { [L in Lane]: { lane: L; item: Project[L][number] } }[Lane];
