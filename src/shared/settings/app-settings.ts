import { z } from 'zod';
import { SPOKEN_LANGUAGES } from '../project/spoken-languages.ts';
import { ENCODERS } from '../settings/choices.ts';
import { LANGUAGE_SETTINGS } from '../words/language.ts';
import {
  AFTER_CLIP,
  BUILT_IN_THEMES,
  CAPTION_STYLE_LANGUAGES,
  CAPTION_STYLES,
  CAPTURE_SECONDS,
  CLIP_RECEIPT_LOOKS,
  CLIP_RECEIPT_SECONDS,
  EDITOR_LAYOUTS,
  TRANSCRIPTION_MODELS,
} from './choices.ts';
import { DEFAULT_OVERLAY_DETAILS, OverlayDetailsSchema } from './overlay-details.ts';
import { DEFAULT_OVERLAY_LOOK, OverlayLookSchema, PREVIEW_OVERLAYS } from './overlay-look.ts';
import { ShortcutChangesSchema } from './shortcuts.ts';

/** Everything that a change of the settings may set. */
export const SettingsFieldsSchema = z.strictObject({
  /** "auto" lets the renderer choose. */
  encoder: z.enum(['auto', ...ENCODERS]),
  /** "auto" takes the model that suits this computer. */
  transcriptionModel: z.enum(['auto', ...TRANSCRIPTION_MODELS]),
  captionsOnGraphicsCard: z.boolean(),
  /** Captions of new clips are made before anybody asks for them. */
  backgroundCaptions: z.boolean(),
  rollingBuffer: z.boolean(),
  captureSeconds: z.literal(CAPTURE_SECONDS),
  outputFolder: z.string().min(1),
  /** Each file's name is shown for checking before a render. */
  nameBeforeRender: z.boolean(),
  /** After a render the Editor opens the next waiting clip. */
  nextClipAfterRender: z.boolean(),
  autoLoudness: z.boolean(),
  editorLayout: z.enum(EDITOR_LAYOUTS),
  previewOverlay: z.enum(PREVIEW_OVERLAYS),
  overlayLook: OverlayLookSchema,
  overlayDetails: OverlayDetailsSchema,
  /** Live streams go on in a corner after the Viewer is left. */
  pictureInPicture: z.boolean(),
  analytics: z.boolean(),
  crashReports: z.boolean(),
  discordPresence: z.boolean(),
  setupDone: z.boolean(),
  starterTemplateAdded: z.boolean(),
  /** "auto", or a quality such as "1080p60". */
  viewQuality: z.string().regex(/^(auto|\d+p\d*)$/),
  defaultTemplateId: z.string().min(1).nullable(),
  afterClip: z.enum(AFTER_CLIP),
  clipReceiptSeconds: z.literal(CLIP_RECEIPT_SECONDS),
  clipReceiptLook: z.enum(CLIP_RECEIPT_LOOKS),
  severalSounds: z.boolean(),
  showUptime: z.boolean(),
  showViewers: z.boolean(),
  showStreamTitle: z.boolean(),
  showReloadButton: z.boolean(),
  syncStreams: z.boolean(),
  highlightCaptionStyle: z.enum(CAPTION_STYLES),
  highlightCaptionEmojis: z.boolean(),
  highlightCaptionHashtags: z.boolean(),
  highlightCaptionLanguage: z.enum(CAPTION_STYLE_LANGUAGES),
  keepClipCentred: z.boolean(),
  highlightNextAfterClip: z.boolean(),
  shortcuts: ShortcutChangesSchema,
  language: z.enum(LANGUAGE_SETTINGS),
  /** null: the interface's language. */
  captionsLanguage: z.enum(SPOKEN_LANGUAGES).nullable(),
  theme: z.enum(BUILT_IN_THEMES),
  /** null: the theme's own. */
  accent: z
    .string()
    .regex(/^#[0-9a-f]{6}$/)
    .nullable(),
});
export type SettingsFields = z.infer<typeof SettingsFieldsSchema>;

export const SETTINGS_VERSION = 3;
export type AppSettings = SettingsFields & { version: typeof SETTINGS_VERSION };

const SettingsPatchSchema = SettingsFieldsSchema.partial();
export type SettingsPatch = Partial<SettingsFields>;

/** Lays a change over the settings. Throws when any of it is no valid setting; keys without a value count as absent. */
export function applySettingsPatch(settings: AppSettings, patch: unknown): AppSettings {
  const given = Object.entries(SettingsPatchSchema.parse(patch)).filter(([, value]) => value !== undefined);
  return { ...settings, ...Object.fromEntries(given) };
}

/** The settings of a computer that has none yet. */
export const defaultSettings = (
  outputFolder: string,
  setupDone: boolean,
  starterTemplateAdded: boolean,
): AppSettings => ({
  version: SETTINGS_VERSION,
  encoder: 'auto',
  transcriptionModel: 'auto',
  captionsOnGraphicsCard: true,
  backgroundCaptions: false,
  rollingBuffer: true,
  captureSeconds: 30,
  outputFolder,
  nameBeforeRender: false,
  nextClipAfterRender: false,
  autoLoudness: true,
  editorLayout: 'preview-right',
  previewOverlay: 'off',
  overlayLook: DEFAULT_OVERLAY_LOOK,
  overlayDetails: DEFAULT_OVERLAY_DETAILS,
  pictureInPicture: true,
  analytics: true,
  crashReports: true,
  discordPresence: true,
  setupDone,
  starterTemplateAdded,
  viewQuality: 'auto',
  defaultTemplateId: null,
  afterClip: 'edit',
  clipReceiptSeconds: 30,
  clipReceiptLook: 'pill',
  severalSounds: false,
  showUptime: true,
  showViewers: true,
  showStreamTitle: false,
  showReloadButton: false,
  syncStreams: true,
  highlightCaptionStyle: 'short',
  highlightCaptionEmojis: true,
  highlightCaptionHashtags: false,
  highlightCaptionLanguage: 'stream',
  keepClipCentred: false,
  highlightNextAfterClip: true,
  shortcuts: {},
  language: 'auto',
  captionsLanguage: null,
  theme: 'studio',
  accent: null,
});
