import { useEffect, useRef } from 'react';
import type { CropBox } from '../../../shared/project/crop.ts';
import { ASPECT_RATIO, type Aspect } from '../../../shared/project/settings.ts';
import { even } from '../../../shared/render/numbers.ts';
import { OUTPUT_SIZE } from '../../../shared/render/output.ts';
import { coverRect } from '../geometry/picture-style.ts';
import { useFramePainter } from './use-frame-painter.ts';

interface BackdropProps {
  /** Tells one picture from another. */
  source: string;
  sourceAspect: number | undefined;
  crop: CropBox | undefined;
  aspect: Aspect;
}

/** What fills the frame around a picture: the same picture once more, covering the frame, and blurred. */
export function Backdrop({ source, sourceAspect, crop, aspect }: BackdropProps) {
  const layer = useRef<HTMLDivElement>(null);
  const painter = useFramePainter(layer, source);
  useEffect(() => {
    const { width, height } = OUTPUT_SIZE[aspect];
    const place = coverRect(sourceAspect, ASPECT_RATIO[aspect], crop);
    painter.current?.arrange([{ width: even(width / 8), height: even(height / 8), place, isBackdrop: true }]);
  }, [painter, sourceAspect, crop, aspect]);
  return (
    <div ref={layer} className="sv-piece-backdrop">
      <canvas />
    </div>
  );
}
