import { withoutEmoji } from '../accounts/without-emoji.ts';
import type { CaptionChoice } from './caption-choice.ts';
import type { WrittenCaptions } from './service-answers.ts';

/** After "&" it is an entity, and inside a word none of ours. */
const HASHTAG = /(^|[^\p{L}\p{N}_&])#[\p{L}\p{N}_]+/gu;

/** The text as the user wants it, without the emojis and hashtags that it was written with. */
function cleanCaption(text: string, { emojis, hashtags }: CaptionChoice): string {
  const plain = emojis ? text : withoutEmoji(text);
  return (hashtags ? plain : plain.replace(HASHTAG, '$1'))
    .replace(/[^\S\r\n]+/g, ' ')
    .replace(/ +(?=[,.!?])/g, '')
    .trim();
}

/** The takes for a choice, out of all that was written; where its style has none, those of the other style. */
export function captionTexts(written: WrittenCaptions, choice: CaptionChoice): readonly string[] {
  const other = choice.style === 'short' ? 'detailed' : 'short';
  for (const style of [choice.style, other] as const) {
    const texts = new Set((written[style] ?? []).map((text) => cleanCaption(text, choice)));
    texts.delete('');
    if (texts.size > 0) return [...texts];
  }
  return [''];
}
