import { emojiImage } from '../emoji/emoji-pictures.ts';
import { EMOJI_GAP, EMOJI_SIZE } from '../emoji/split-emoji.ts';
import { EMOJI_ADVANCE, type Pen } from '../layout/measure-text.ts';
import { piecesOf } from '../layout/reading-order.ts';
import type { PlacedLine } from '../layout/text-layout.ts';

/** Strokes the words of a line; emoji have no outline, and their room stays free. */
export const strokeLine = (pen: Pen, line: PlacedLine, fontPx: number) =>
  walkLine(pen, line, fontPx, (text, x) => pen.strokeText(text, x, line.middle));

/** Fills the words of a line only. */
export const fillWords = (pen: Pen, line: PlacedLine, fontPx: number) =>
  walkLine(pen, line, fontPx, (text, x) => pen.fillText(text, x, line.middle));

/** Fills the words of a line, and draws its emoji. */
export const fillLine = (pen: Pen, line: PlacedLine, fontPx: number) =>
  walkLine(
    pen,
    line,
    fontPx,
    (text, x) => pen.fillText(text, x, line.middle),
    (picture, x) => {
      const image = emojiImage(picture);
      const side = EMOJI_SIZE * fontPx;
      if (image) pen.drawImage(image, x + EMOJI_GAP * fontPx, line.middle - side / 2, side, side);
    },
  );

function walkLine(
  pen: Pen,
  { text, left, fromRight }: PlacedLine,
  fontPx: number,
  paint: (text: string, x: number) => void,
  place?: (picture: string, x: number) => void,
) {
  let x = left;
  pen.textAlign = 'left';
  for (const { run, fromRight: isReversed } of piecesOf(text, fromRight)) {
    if (run.kind === 'text') {
      pen.direction = isReversed ? 'rtl' : 'ltr';
      paint(run.text, x);
      x += pen.measureText(run.text).width;
    } else {
      place?.(run.picture, x);
      x += EMOJI_ADVANCE * fontPx;
    }
  }
}
