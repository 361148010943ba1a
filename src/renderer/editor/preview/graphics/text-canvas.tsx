import { useEffect, useLayoutEffect, useRef } from 'react';
import type { TextItem } from '../../../../shared/project/text-item.ts';
import { textMotion } from '../../../../shared/render/motion.ts';
import { drawText } from '../../../text/drawing/draw-text.ts';
import { showDrawing } from '../../../text/drawing/pen.ts';
import { useFinishedLoads } from '../../../text/finished-loads.ts';
import { referenceLayout } from '../../../text/layout/measure-text.ts';
import { loadText } from '../../../text/load-words.ts';
import { useMoment } from '../engine.ts';
import { useFrameSize } from '../frame-size.ts';

/** A text as the render draws it, with a pixel for each of the screen's. */
export function TextCanvas({ text, isTyping }: { text: TextItem; isTyping: boolean }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { width } = useFrameSize();
  const loads = useFinishedLoads();
  const motion = isTyping ? undefined : textMotion(text);
  const scale = useMoment(({ time }) => motion?.scaleAt(time - text.start) ?? 1);
  // biome-ignore lint/correctness/useExhaustiveDependencies: nothing else of a text needs other files
  useEffect(() => {
    // What cannot be read is drawn as well as the page can; only a render refuses it.
    loadText(text).catch(() => {});
  }, [text.text, text.font, text.weight, text.caps]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: words look different once their font and emoji are there
  useLayoutEffect(() => {
    if (!canvas.current || width === 0) return;
    showDrawing(canvas.current, width * devicePixelRatio, (drawing, size) => drawText(drawing, text, size));
  }, [text, width, loads]);
  const layout = referenceLayout(text);
  const [across, down] = [layout.overhang / layout.width, layout.overhang / layout.height];
  const style = {
    inset: `${-100 * down}% ${-100 * across}%`,
    width: `${100 + 200 * across}%`,
    height: `${100 + 200 * down}%`,
    opacity: text.opacity,
    scale,
  };
  return <canvas ref={canvas} role="img" aria-label={text.text} style={style} />;
}
