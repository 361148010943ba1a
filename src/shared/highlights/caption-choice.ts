import { type MenusLanguage, menusLanguage } from '../captions/caption-languages.ts';
import type { AppSettings } from '../settings/app-settings.ts';
import type { CAPTION_STYLES } from '../settings/choices.ts';
import type { Language } from '../words/language.ts';

export type CaptionStyle = (typeof CAPTION_STYLES)[number];

/** How a caption is to be written. */
export interface CaptionChoice {
  readonly style: CaptionStyle;
  readonly emojis: boolean;
  readonly hashtags: boolean;
  /** None: in the language of the stream. */
  readonly language?: MenusLanguage;
}

type CaptionSettings = Pick<
  AppSettings,
  'highlightCaptionStyle' | 'highlightCaptionEmojis' | 'highlightCaptionHashtags' | 'highlightCaptionLanguage'
>;

export const captionChoiceOf = (settings: CaptionSettings, language: Language): CaptionChoice => ({
  style: settings.highlightCaptionStyle,
  emojis: settings.highlightCaptionEmojis,
  hashtags: settings.highlightCaptionHashtags,
  ...(settings.highlightCaptionLanguage === 'mine' && { language: menusLanguage(language) }),
});

/** The choice of one highlight, which may have a style of its own. */
export const withCaptionStyle = (choice: CaptionChoice, style: CaptionStyle | null | undefined): CaptionChoice =>
  style && style !== choice.style ? { ...choice, style } : choice;

export const sameCaptionChoice = (one: CaptionChoice, other: CaptionChoice): boolean =>
  one.style === other.style &&
  one.emojis === other.emojis &&
  one.hashtags === other.hashtags &&
  one.language === other.language;
