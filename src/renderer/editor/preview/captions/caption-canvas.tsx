import { useEffect, useLayoutEffect, useRef } from 'react';
import type { CaptionLook } from '../../../../shared/project/settings.ts';
import { drawCaption } from '../../../text/drawing/draw-caption.ts';
import { showDrawing } from '../../../text/drawing/pen.ts';
import type { CaptionLayout } from '../../../text/layout/caption-layout.ts';
import { loadCaption } from '../../../text/load-words.ts';
import { useFrameSize } from '../frame-size.ts';

interface CaptionCanvasProps {
  words: string;
  language: string | null;
  look: CaptionLook;
  /** Another one whenever a font or an emoji has come. */
  layout: CaptionLayout;
}

/** A caption as the render draws it, with a pixel for each of the screen's. */
export function CaptionCanvas({ words, language, look, layout }: CaptionCanvasProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { width } = useFrameSize();
  // biome-ignore lint/correctness/useExhaustiveDependencies: nothing else of the look needs other files
  useEffect(() => {
    loadCaption(words, look, language).catch(() => {});
  }, [words, look.captionFont, look.captionCaps, language]);
  useLayoutEffect(() => {
    if (!canvas.current || width === 0) return;
    showDrawing(canvas.current, width * devicePixelRatio, (drawing, size) => drawCaption(drawing, layout, look, size));
  }, [layout, look, width]);
  return <canvas ref={canvas} />;
}
