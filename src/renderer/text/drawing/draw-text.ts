/*
 * Paints a text item onto a canvas in layers: box, glow, outline, then letters and emoji. The
 * shadow is pen state rather than a layer, so the order in which it is set and cleared decides
 * which layers cast it. Positions come from the reference layout, and the pen's scale carries them
 * to the real frame width.
 */
import type { TextItem } from '../../../shared/project/text-item.ts';
import { type Pen, referenceLayout, setFont } from '../layout/measure-text.ts';
import { type PlacedLine, REFERENCE_WIDTH, type TextLayout, UNIT } from '../layout/text-layout.ts';
import { fillLine, fillWords, strokeLine } from './draw-line.ts';
import { joinedBoxPath, lineEdges } from './joined-box.ts';
import { castNoShadow, castShadow, faded, fillRounded, sizedPen } from './pen.ts';

/** How far a glow reaches, in em. */
const GLOW = 0.3;

/**
 * Gives the canvas the size of the text's box with its overhang, and draws the text on it: all but its opacity, which
 * belongs to the whole picture.
 */
export function drawText(canvas: OffscreenCanvas, item: TextItem, frameWidth: number) {
  const layout = referenceLayout(item);
  const { fontPx, overhang } = layout;
  const scale = frameWidth / REFERENCE_WIDTH;
  // The overhang is added on both sides, and the translation below moves the layout's origin
  // inside it, so what reaches past the box isn't cut off.
  const pen = sizedPen(canvas, (layout.width + 2 * overhang) * scale, (layout.height + 2 * overhang) * scale);
  pen.scale(scale, scale);
  pen.translate(overhang, overhang);
  setFont(pen, item, fontPx);
  pen.textBaseline = 'middle';
  pen.lineJoin = 'round';
  const forEachLine = (draw: (pen: Pen, line: PlacedLine, fontPx: number) => void) => {
    for (const line of layout.lines) draw(pen, line, fontPx);
  };

  // Drawn before any shadow is set, so the box casts none.
  if (item.background) drawBox(pen, item, layout);
  if (item.glow) {
    castShadow(pen, { color: item.color, blur: GLOW * fontPx, distance: 0, angle: 0 }, scale);
    pen.fillStyle = item.color;
    // Two passes lay one blurred shadow over the other, which makes the glow stronger. Emoji are
    // left out of it.
    forEachLine(fillWords);
    forEachLine(fillWords);
    castNoShadow(pen);
  }
  if (item.shadow) {
    const { shadowColor, shadowOpacity, shadowBlur, shadowDistance, shadowAngle: angle } = item;
    const color = faded(shadowColor, shadowOpacity);
    castShadow(pen, { color, blur: shadowBlur * UNIT, distance: shadowDistance * UNIT, angle }, scale);
  }
  if (item.stroke && item.strokeWidth > 0) {
    pen.strokeStyle = item.strokeColor;
    // The letters cover the inner half.
    pen.lineWidth = 2 * item.strokeWidth * UNIT;
    forEachLine(strokeLine);
    // With an outline, the outline alone casts the shadow; the letters would otherwise cast it
    // onto the outline. Without one, the fill below casts it.
    castNoShadow(pen);
  }
  pen.fillStyle = item.color;
  forEachLine(fillLine);
}

function drawBox(pen: Pen, item: TextItem, layout: TextLayout) {
  pen.fillStyle = faded(item.backgroundColor, item.backgroundOpacity);
  const radius = item.backgroundRadius * UNIT;
  if (!item.backgroundJoined) {
    // A separate box covers the whole layout less the inset on each side: a width of 200 with an
    // inset of 10 gives 180.
    const { width, height, shadowPadding: inset } = layout;
    fillRounded(pen, inset, inset, width - 2 * inset, height - 2 * inset, radius);
    return;
  }
  const room = { padX: item.backgroundPaddingX * UNIT, padY: item.backgroundPaddingY * UNIT, radius };
  pen.fill(new Path2D(joinedBoxPath(layout.lines, lineEdges(layout.lines, layout.lineHeight), room)));
}
