import type { CommentMention } from '../../../shared/vods/comment-mentions.ts';

interface VideoComment {
  readonly text: string;
  readonly likes: number;
}

/** "12:34" or "1:02:03", and no part of anything longer. */
const TIME = /(?<!\d)(?<!\d:)(?:(\d{1,2}):)?(\d{1,2}):(\d{2})(?!\d)(?!:\d)/g;
const LONGEST_QUOTE = 120;

/** The times that comments name within a video, in the comments' order. */
export const commentMentions = (comments: readonly VideoComment[], duration: number): CommentMention[] =>
  comments.flatMap(({ text, likes }, comment) => {
    const mentions = [...text.matchAll(TIME)];
    return mentions.flatMap((mention, index) => {
      const time = secondsOf(mention);
      if (time === null || time > duration) return [];
      return { time, quote: cleanQuote(quoteOf(text, mentions, index)), likes, comment };
    });
  });

/** Minutes may run to 99 where there are no hours. */
function secondsOf([, hours, minutes, seconds]: RegExpExecArray): number | null {
  if (Number(seconds) > 59 || (hours !== undefined && Number(minutes) > 59)) return null;
  return Number(hours ?? 0) * 3600 + Number(minutes) * 60 + Number(seconds);
}

/** The words that belong to a time: all others for a single one, and in a list what follows it. */
function quoteOf(text: string, mentions: readonly RegExpExecArray[], index: number): string {
  const { index: at = 0, 0: written = '' } = mentions[index] ?? {};
  const after = at + written.length;
  if (mentions.length === 1) return text.slice(0, at) + text.slice(after);
  return mentions.length === 2 ? text : text.slice(after, mentions[index + 1]?.index);
}

const EMOJI = /\p{Extended_Pictographic}|\p{Emoji_Modifier}|\p{Regional_Indicator}|\uFE0F|\u200D|\u20E3/gu;

function cleanQuote(text: string): string {
  const quote = text
    .replace(EMOJI, '')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/^[ \-–—:|,.]+/, '')
    .replace(/[ \-–—:|]+$/, '');
  return quote.length > 2 ? quote.slice(0, LONGEST_QUOTE) : '';
}
