import { clamp } from '../../../../shared/clamp.ts';
import type { HighlightCaption } from '../../../../shared/highlights/highlight-caption.ts';

export const CAPTION_MOST = 200;

export const takesOf = (caption: HighlightCaption | null) => (caption?.status === 'done' ? caption.texts.length : 0);

/** A rewritten caption may have fewer takes than the one that was picked. */
export const pickedTake = (caption: HighlightCaption | null, pick: number) =>
  clamp(pick, 0, Math.max(0, takesOf(caption) - 1));

/** No longer than a caption may be, and without half a letter at its end. */
export function writtenText(caption: HighlightCaption | null, pick: number): string {
  const text = caption?.status === 'done' ? caption.texts[pickedTake(caption, pick)] : undefined;
  return (text ?? '').slice(0, CAPTION_MOST).replace(/[\uD800-\uDBFF]$/, '');
}
