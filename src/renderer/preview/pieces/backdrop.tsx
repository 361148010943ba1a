import { useEffect, useRef } from 'react';
import type { CropBox } from '../../../shared/project/crop.ts';
import { ASPECT_RATIO, type Aspect } from '../../../shared/project/settings.ts';
import { even } from '../../../shared/render/numbers.ts';
import { OUTPUT_SIZE } from '../../../shared/render/output.ts';
import { coverRect } from '../geometry/picture-style.ts';
import { type BackdropPainter, backdropPainter } from './backdrop-painter.ts';
import { pictureBeside } from './picture-beside.ts';

interface BackdropProps {
  /** Tells one picture from another. */
  source: string;
  sourceAspect: number | undefined;
  crop: CropBox | undefined;
  aspect: Aspect;
}

/** What fills the frame around a picture: the same picture once more, covering the frame, and blurred. */
export function Backdrop({ source, sourceAspect, crop, aspect }: BackdropProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const painter = useRef<BackdropPainter>(undefined);
  useEffect(() => {
    if (canvas.current) painter.current = backdropPainter(canvas.current);
    return () => painter.current?.end();
  }, []);
  useEffect(() => {
    const { width, height } = OUTPUT_SIZE[aspect];
    const size = { width: even(width / 8), height: even(height / 8) };
    painter.current?.arrange({ size, place: coverRect(sourceAspect, ASPECT_RATIO[aspect], crop) });
  }, [sourceAspect, crop, aspect]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another source is another picture
  useEffect(() => {
    const picture = pictureBeside(canvas.current);
    return picture && painter.current?.follow(picture);
  }, [source]);
  return <canvas ref={canvas} className="sv-piece-backdrop" />;
}
