import { captionText } from '../../../shared/captions/caption-text.ts';
import { captionFace } from '../../../shared/looks/caption-face.ts';
import type { CaptionLook } from '../../../shared/project/settings.ts';
import { wrapLines } from './break-lines.ts';
import { lineWidth, measuringPen, type Pen } from './measure-text.ts';
import { readsFromRight } from './reading-order.ts';
import { OVERHANG, type PlacedLine, REFERENCE_WIDTH, UNIT } from './text-layout.ts';

/** A caption as it is drawn on a picture as wide as the frame, in pixels of the reference frame. */
export interface CaptionLayout {
  fontPx: number;
  lineHeight: number;
  lines: PlacedLine[];
  height: number;
  /** From the picture's top to the bottom of the last line, which is where captions are placed by. */
  bottom: number;
}

/** Captions take no more of the frame's width. */
const WIDTH = 0.88 * REFERENCE_WIDTH;

export function captionFont({ captionFont: font }: CaptionLook, fontPx: number): string {
  const { weight, css } = captionFace(font);
  return `${weight} ${fontPx}px ${css}`;
}

export function setCaptionFont(pen: Pen, look: CaptionLook) {
  pen.font = captionFont(look, look.captionSize * UNIT);
  pen.letterSpacing = `${look.captionLetterSpacing * UNIT}px`;
}

export function layoutCaption(words: string, look: CaptionLook, language: string | null): CaptionLayout {
  const pen = measuringPen();
  setCaptionFont(pen, look);
  const fontPx = look.captionSize * UNIT;
  const lineHeight = captionFace(look.captionFont).lineHeight * fontPx;
  const shadow = look.captionShadow ? (look.captionShadowBlur + look.captionShadowDistance) * UNIT : 0;
  // A box has its room whether it is drawn or not, so that switching it breaks no line elsewhere.
  const [padX, padY] = [look.captionBackgroundPaddingX * UNIT, look.captionBackgroundPaddingY * UNIT];

  const widthOf = (text: string) => lineWidth(pen, text, fontPx);
  const room = WIDTH - 2 * Math.max(padX, shadow);
  const texts = captionText(words, look.captionCaps, language)
    .split('\n')
    .flatMap((paragraph) => {
      const fromRight = readsFromRight(paragraph, 0);
      return wrapLines(paragraph, room, widthOf).map((text) => ({ text, fromRight }));
    });
  const outline = look.captionStroke && !look.captionBackground ? look.captionStrokeWidth * UNIT : 0;
  const top = OVERHANG * fontPx + Math.max(padY, outline) + shadow;
  const lines = texts.map(({ text, fromRight }, index) => {
    const width = widthOf(text);
    const left = (REFERENCE_WIDTH - width) / 2;
    return { text, left, right: left + width, middle: top + (index + 0.5) * lineHeight, fromRight };
  });
  const bottom = top + texts.length * lineHeight;
  return { fontPx, lineHeight, lines, height: bottom + top, bottom };
}
