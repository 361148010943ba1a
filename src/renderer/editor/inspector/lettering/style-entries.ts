import {
  BUILT_IN_CAPTION_STYLES,
  type BuiltInCaptionStyle,
  type CaptionStyle,
} from '../../../../shared/looks/caption-look.ts';
import type { Message } from '../../../../shared/words/message.ts';
import type { Translator } from '../../../../shared/words/translator.ts';
import type { DropdownOption } from '../../../widgets/dropdown.tsx';
import { textPanelMessages } from './text-panel-messages.ts';

/** What a new text or caption looks like; the other styles are known by their ids. */
export const DEFAULT_CAPTION_STYLE = 'default';

const BUILT_IN_STYLE_NAMES: Record<BuiltInCaptionStyle, Message> = {
  tiktokOutline: textPanelMessages.tiktokOutlineCaptionStyle,
  tiktokBox: textPanelMessages.tiktokBoxCaptionStyle,
};

export const builtInOf = (id: string): BuiltInCaptionStyle | undefined =>
  BUILT_IN_CAPTION_STYLES.find((style) => style === id);

/** The looks that texts and captions can take: the usual one, what comes with the application, what the user saved. */
export const styleEntries = (t: Translator, saved: readonly CaptionStyle[]): DropdownOption<string>[] => [
  { value: DEFAULT_CAPTION_STYLE, label: t(textPanelMessages.defaultCaptionStyle) },
  ...BUILT_IN_CAPTION_STYLES.map((style) => ({ value: style, label: t(BUILT_IN_STYLE_NAMES[style]) })),
  ...saved.map(({ id, name }) => ({ value: id, label: name })),
];
