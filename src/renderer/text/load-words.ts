import { captionText } from '../../shared/captions/caption-text.ts';
import type { CaptionLook } from '../../shared/project/settings.ts';
import type { TextItem } from '../../shared/project/text-item.ts';
import { loadEmoji } from './emoji/emoji-pictures.ts';
import { loadFont } from './fonts/load-font.ts';
import { userFontsReady } from './fonts/user-fonts.ts';
import { captionFont } from './layout/caption-layout.ts';
import { textFont } from './layout/measure-text.ts';
import { shownText } from './layout/text-layout.ts';

/** Any size will do: files hold all of them. */
const SIZE = 16;

/** Settles once a text can be laid out and drawn; fails with a BrokenFontError when its font cannot be read. */
export const loadText = (text: TextItem) => load(textFont(text, SIZE), text.font, shownText(text.text, text.caps));

/** The same for a caption in the project's look. */
export const loadCaption = (text: string, look: CaptionLook, language: string | null) =>
  load(captionFont(look, SIZE), look.captionFont, captionText(text, look.captionCaps, language));

async function load(font: string, family: string, words: string) {
  await userFontsReady();
  await Promise.all([loadFont(font, family, words), loadEmoji(words)]);
}
