import { type RefObject, useEffect, useRef } from 'react';
import { type FramePainter, framePainter } from './frame-painter.ts';
import { pictureBeside } from './picture-beside.ts';

/** Paints the canvases of a layer from the picture of the piece that they are in. A source tells it from others. */
export function useFramePainter(layer: RefObject<HTMLElement | null>, source: string) {
  const painter = useRef<FramePainter>(undefined);
  useEffect(() => {
    painter.current = framePainter(() => [...(layer.current?.querySelectorAll('canvas') ?? [])]);
    return () => painter.current?.end();
  }, [layer]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another source is another picture
  useEffect(() => {
    const picture = pictureBeside(layer.current);
    return picture && painter.current?.follow(picture);
  }, [source]);
  return painter;
}
