import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { TextItem } from '../../../shared/project/text-item.ts';
import { popScale } from '../../../shared/render/pop.ts';
import { drawText } from '../../text/drawing/draw-text.ts';
import { useFontLoads } from '../../text/fonts/font-loads.ts';
import { loadText } from '../../text/load-words.ts';
import { useMoment } from '../engine.ts';
import { useFrameSize } from '../frame/frame-size.ts';

/** A text as the render draws it, with a pixel for each of the screen's. */
export function TextCanvas({ text, isTyping }: { text: TextItem; isTyping: boolean }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { width } = useFrameSize();
  const loads = useFontLoads();
  const isLoaded = useLoaded(text);
  const scale = useMoment(({ time }) => (text.pop && !isTyping ? popScale(time - text.start) : 1));
  // biome-ignore lint/correctness/useExhaustiveDependencies: words look different once their font and emoji are there
  useLayoutEffect(() => {
    if (canvas.current && width > 0) drawText(canvas.current, text, width, devicePixelRatio);
  }, [text, width, loads, isLoaded]);
  return <canvas ref={canvas} role="img" aria-label={text.text} style={{ opacity: text.opacity, scale }} />;
}

/** Loads what the words need; answers another value whenever that is done. */
function useLoaded(item: TextItem): number {
  const [count, setCount] = useState(0);
  const { text, font, weight, caps } = item;
  // biome-ignore lint/correctness/useExhaustiveDependencies: nothing else of the text needs other files
  useEffect(() => {
    let isWanted = true;
    // A font that cannot be read is drawn as well as the page can; only a render refuses it.
    const done = () => isWanted && setCount((before) => before + 1);
    loadText(item).then(done, done);
    return () => {
      isWanted = false;
    };
  }, [text, font, weight, caps]);
  return count;
}
