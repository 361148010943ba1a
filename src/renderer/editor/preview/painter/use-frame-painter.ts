import { type RefObject, useLayoutEffect, useState } from 'react';
import { framePainter } from './frame-painter.ts';
import { pictureBeside } from './picture-beside.ts';

/** Paints the canvases of a layer from the picture of the piece that they are in. A source tells it from others. */
export function useFramePainter(layer: RefObject<HTMLElement | null>, source: string) {
  const [painter] = useState(() => framePainter(() => [...(layer.current?.querySelectorAll('canvas') ?? [])]));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another source is another picture
  useLayoutEffect(() => {
    const picture = pictureBeside(layer.current);
    return picture && painter.follow(picture);
  }, [source]);
  return painter;
}
