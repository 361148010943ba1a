/** The fixed choices of the application settings, in the order in which they are offered. */

export const TRANSCRIPTION_MODELS = ['tiny.en', 'small.en', 'large-v3-turbo'] as const;
export type TranscriptionModel = (typeof TRANSCRIPTION_MODELS)[number];

/** The video encoders that renders can use, in the order that settles ties. */
export const ENCODERS = ['h264_nvenc', 'h264_qsv', 'h264_amf', 'h264_videotoolbox', 'libx264'] as const;
export type Encoder = (typeof ENCODERS)[number];

/** Lengths of a live clip. */
export const CAPTURE_SECONDS = [15, 30, 60, 120] as const;

export const EDITOR_LAYOUTS = ['standard', 'preview-right'] as const;
export const AFTER_CLIP = ['edit', 'open-editor', 'show'] as const;
/** 0 keeps the receipt until it is dismissed. */
export const CLIP_RECEIPT_SECONDS = [0, 5, 10, 30] as const;
export const CLIP_RECEIPT_LOOKS = ['pill', 'card', 'preview'] as const;

/** How captions of highlights are written. */
export const CAPTION_STYLES = ['short', 'detailed'] as const;
export const CAPTION_STYLE_LANGUAGES = ['stream', 'mine'] as const;

export const BUILT_IN_THEMES = ['studio', 'glint', 'mono', 'flat'] as const;
export type BuiltInTheme = (typeof BUILT_IN_THEMES)[number];
/** The accent colour that each theme has while the user picks none. */
export const THEME_ACCENTS: Record<BuiltInTheme, string> = {
  studio: '#38bdf8',
  glint: '#38bdf8',
  mono: '#fafafa',
  flat: '#38bdf8',
};
