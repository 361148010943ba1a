/*
 * Paints a laid-out caption onto a canvas, box first and words after. Layouts are measured in
 * pixels of a reference frame, so the pen is scaled once and everything later is given in
 * reference pixels. A joined box is filled once for the whole caption, while separate boxes are
 * filled line by line just before their words.
 */
import type { CaptionLook } from '../../../shared/project/settings.ts';
import { type CaptionLayout, setCaptionFont } from '../layout/caption-layout.ts';
import type { Pen } from '../layout/measure-text.ts';
import { type PlacedLine, REFERENCE_WIDTH, UNIT } from '../layout/text-layout.ts';
import { fillLine, strokeLine } from './draw-line.ts';
import { joinedBoxPath, lineEdges } from './joined-box.ts';
import { castNoShadow, castShadow, faded, fillRounded, sizedPen } from './pen.ts';

/** The outline of the box that all lines of a caption share. */
export const captionBoxPath = ({ lines, lineHeight }: CaptionLayout, look: CaptionLook): string =>
  joinedBoxPath(lines, lineEdges(lines, lineHeight), boxRoom(look));

const boxRoom = (look: CaptionLook) => ({
  padX: look.captionBackgroundPaddingX * UNIT,
  padY: look.captionBackgroundPaddingY * UNIT,
  radius: look.captionBackgroundRadius * UNIT,
});

/** A line's own box, as high as 1.2 em and its paddings. */
function lineBox({ left, right, middle }: PlacedLine, fontPx: number, look: CaptionLook) {
  const { padX, padY, radius } = boxRoom(look);
  // With a font of 50 and a padY of 10, half is 40 and the box is 80 high, centred on the line's
  // middle.
  const half = 0.6 * fontPx + padY;
  return { x: left - padX, y: middle - half, width: right - left + 2 * padX, height: 2 * half, radius };
}

/** Draws a caption on a picture as wide as the frame. Unlike a text's, its opacity is drawn in. */
export function drawCaption(canvas: OffscreenCanvas, layout: CaptionLayout, look: CaptionLook, frameWidth: number) {
  const { fontPx, lines } = layout;
  const scale = frameWidth / REFERENCE_WIDTH;
  // Comes before any other pen setting, since giving a canvas its size resets the state of its
  // pen.
  const pen = sizedPen(canvas, frameWidth, layout.height * scale);
  pen.scale(scale, scale);
  setCaptionFont(pen, look);
  pen.textBaseline = 'middle';
  pen.lineJoin = 'round';

  const boxColor = faded(look.captionBackgroundColor, look.captionBackgroundOpacity);
  if (look.captionBackground && look.captionBackgroundJoined) {
    pen.fillStyle = boxColor;
    pen.fill(new Path2D(captionBoxPath(layout, look)));
  }
  // Each line is drawn over the one above it, where their boxes meet.
  for (const line of lines) {
    // The pen still has the shadow of the line before, which this line's box would otherwise cast
    // too.
    castNoShadow(pen);
    if (look.captionBackground && !look.captionBackgroundJoined) {
      const { x, y, width, height, radius } = lineBox(line, fontPx, look);
      pen.fillStyle = boxColor;
      fillRounded(pen, x, y, width, height, radius);
    }
    drawWords(pen, line, fontPx, look, scale);
  }
}

function drawWords(pen: Pen, line: PlacedLine, fontPx: number, look: CaptionLook, scale: number) {
  if (look.captionShadow) {
    const { captionShadowBlur, captionShadowDistance, captionShadowAngle: angle } = look;
    const color = faded(look.captionShadowColor, look.captionShadowOpacity);
    castShadow(pen, { color, blur: captionShadowBlur * UNIT, distance: captionShadowDistance * UNIT, angle }, scale);
  }
  // Words on a background get no outline.
  if (look.captionStroke && !look.captionBackground) {
    pen.strokeStyle = look.captionStrokeColor;
    // A stroke is centred on the letter's edge, so half of the doubled width shows outside it.
    pen.lineWidth = 2 * look.captionStrokeWidth * UNIT;
    strokeLine(pen, line, fontPx);
  }
  pen.globalAlpha = look.captionOpacity;
  pen.fillStyle = look.captionColor;
  fillLine(pen, line, fontPx);
  // Without this the next line's box and outline would be faded as well.
  pen.globalAlpha = 1;
}
