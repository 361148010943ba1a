import { useLayoutEffect, useRef } from 'react';
import type { Rect } from '../../../../shared/facecams/geometry.ts';
import type { CropBox } from '../../../../shared/project/crop.ts';
import { ASPECT_RATIO, type Aspect } from '../../../../shared/project/settings.ts';
import { even } from '../../../../shared/render/numbers.ts';
import { OUTPUT_SIZE } from '../../../../shared/render/output.ts';
import { coverRect } from '../../geometry/picture-style.ts';
import { useFramePainter } from '../painter/use-frame-painter.ts';

interface BackdropProps {
  /** Tells one picture from another. */
  source: string;
  sourceAspect: number | undefined;
  crop: CropBox | undefined;
  aspect: Aspect;
  /** The part of the frame that it fills, in percent. */
  area: Rect;
}

/** What fills the area around a picture: the same picture once more, covering the area, and blurred. */
export function Backdrop({ source, sourceAspect, crop, aspect, area: { w, h } }: BackdropProps) {
  const layer = useRef<HTMLDivElement>(null);
  const painter = useFramePainter(layer, source);
  useLayoutEffect(() => {
    const output = OUTPUT_SIZE[aspect];
    const [width, height] = [even((output.width * w) / 800), even((output.height * h) / 800)];
    const place = coverRect(sourceAspect, (ASPECT_RATIO[aspect] * w) / h, crop);
    painter.arrange([{ width, height, place, isBackdrop: true }]);
  }, [painter, sourceAspect, crop, aspect, w, h]);
  return (
    <div ref={layer} className="sv-piece-backdrop">
      <canvas />
    </div>
  );
}
