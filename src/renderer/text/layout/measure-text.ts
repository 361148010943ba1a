import { ASPECT_RATIO, type Aspect } from '../../../shared/project/settings.ts';
import type { TextItem } from '../../../shared/project/text-item.ts';
import { EMOJI_GAP, EMOJI_SIZE, splitEmoji } from '../emoji/split-emoji.ts';
import { finishedLoads } from '../finished-loads.ts';
import { fontStack } from '../fonts/font-stack.ts';
import { layoutText, REFERENCE_WIDTH, type TextLayout, UNIT } from './text-layout.ts';

export type Pen = OffscreenCanvasRenderingContext2D;

/** An emoji's square with the gap on both sides, in em. */
export const EMOJI_ADVANCE = EMOJI_SIZE + 2 * EMOJI_GAP;

export const canMeasure = () => 'OffscreenCanvas' in globalThis;

let shared: Pen | null = null;

/** The one canvas on which everything is measured. */
export function measuringPen(): Pen {
  shared ??= new OffscreenCanvas(1, 1).getContext('2d');
  if (!shared) throw new Error('no 2D canvas');
  return shared;
}

/** In the pen's own font and letter spacing. */
export function lineWidth(pen: Pen, line: string, fontPx: number): number {
  return splitEmoji(line).reduce(
    (sum, run) => sum + (run.kind === 'emoji' ? EMOJI_ADVANCE * fontPx : pen.measureText(run.text).width),
    0,
  );
}

export const textFont = ({ weight, font }: Pick<TextItem, 'weight' | 'font'>, fontPx: number) =>
  `${weight} ${fontPx}px ${fontStack(font)}`;

export function setFont(pen: Pen, item: TextItem, fontPx: number) {
  pen.font = textFont(item, fontPx);
  pen.letterSpacing = `${item.letterSpacing * UNIT}px`;
}

/** Good until another font is loaded. The stage asks for them at every frame. */
const layouts = new WeakMap<TextItem, { layout: TextLayout; loads: number }>();

/** The text on the reference frame. */
export function referenceLayout(item: TextItem): TextLayout {
  const loads = finishedLoads();
  const known = layouts.get(item);
  if (known?.loads === loads) return known.layout;
  const pen = measuringPen();
  const layout = layoutText(item, (text, fontPx) => {
    setFont(pen, item, fontPx);
    return lineWidth(pen, text, fontPx);
  });
  layouts.set(item, { layout, loads });
  return layout;
}

/** A text's height in percent of the frame's: a text stores none of its own. */
export const textHeightPercent = (item: TextItem, aspect: Aspect) =>
  (referenceLayout(item).height / (REFERENCE_WIDTH / ASPECT_RATIO[aspect])) * 100;
