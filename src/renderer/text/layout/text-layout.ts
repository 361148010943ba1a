import { captionText } from '../../../shared/captions/caption-text.ts';
import type { TextItem } from '../../../shared/project/text-item.ts';
import { breakLines, type LineSpan } from './break-lines.ts';
import { readsFromRight } from './reading-order.ts';

/**
 * Everything is laid out on a frame of this width and then scaled, so that lines break at the same place on the stage,
 * at any zoom, and in the file.
 */
export const REFERENCE_WIDTH = 1080;
/** Sizes of letters, paddings and shadows are given in frame units: 1/300 of the frame's width. */
export const UNIT = REFERENCE_WIDTH / 300;

/** A line as it is drawn, in capitals where its text is, and where it stands. */
export interface PlacedLine {
  text: string;
  left: number;
  right: number;
  middle: number;
  /** It is read from right to left. */
  fromRight: boolean;
}

/** A text as it is drawn, in pixels of the reference frame. */
export interface TextLayout {
  fontPx: number;
  lineHeight: number;
  lines: PlacedLine[];
  spans: LineSpan[];
  width: number;
  height: number;
  /** The room between the box's edge and the letters. */
  paddingX: number;
  paddingY: number;
  /** The part of it that is the shadow's. */
  shadowPadding: number;
  /** How far outline, glow and tall letters may reach past the box on each side. */
  overhang: number;
}

/** Texts have no language: their capitals follow the English rules. */
export const shownText = (text: string, caps: boolean) => captionText(text, caps, null);

const SHRINK = 0.95;
/** How far accents and strokes stand out of their line, in em. */
export const OVERHANG = 0.5;

/** Breaks a text into lines, in smaller letters as long as there are too many lines. */
export function layoutText(item: TextItem, widthOf: (text: string, fontPx: number) => number): TextLayout {
  const shadowPadding = item.shadow ? (item.shadowBlur + item.shadowDistance) * UNIT : 0;
  const paddingX = shadowPadding + (item.background ? item.backgroundPaddingX * UNIT : 0);
  const paddingY = shadowPadding + (item.background ? item.backgroundPaddingY * UNIT : 0);
  const width = Math.max(1, (item.w / 100) * REFERENCE_WIDTH);

  const floor = Math.min(item.size, item.minSize) * UNIT;
  let fontPx = item.size * UNIT;
  const breakAll = () =>
    breakLines(item.text, width - 2 * paddingX, (slice) => widthOf(shownText(slice, item.caps), fontPx));
  let spans = breakAll();
  while (spans.length > item.maxLines && fontPx > floor) {
    fontPx = Math.max(floor, fontPx * SHRINK);
    spans = breakAll();
  }

  const lineHeight = fontPx * item.lineHeight;
  const lines = spans.map(({ start, end }, index): PlacedLine => {
    const text = shownText(item.text.slice(start, end), item.caps);
    const lineWidth = widthOf(text, fontPx);
    const room = width - lineWidth;
    const left = { left: paddingX, center: room / 2, right: room - paddingX }[item.align];
    const middle = paddingY + (index + 0.5) * lineHeight;
    return { text, left, right: left + lineWidth, middle, fromRight: readsFromRight(item.text, start) };
  });
  const height = Math.max(1, spans.length * lineHeight + 2 * paddingY);
  const overhang = OVERHANG * fontPx + (item.stroke ? item.strokeWidth * UNIT : 0);
  return { fontPx, lineHeight, lines, spans, width, height, paddingX, paddingY, shadowPadding, overhang };
}
