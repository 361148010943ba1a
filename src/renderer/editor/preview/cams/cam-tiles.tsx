import './cams.css';
import { type PointerEvent, useLayoutEffect, useRef } from 'react';
import type { FacecamGeometry } from '../../../../shared/facecams/geometry.ts';
import { useT } from '../../../words/use-t.ts';
import { WHOLE } from '../../geometry/picture-space.ts';
import { percentRect, uncroppedRect } from '../../geometry/picture-style.ts';
import type { Painting } from '../painter/frame-painter.ts';
import { useFramePainter } from '../painter/use-frame-painter.ts';
import { previewMessages } from '../preview-messages.ts';

interface CamTilesProps {
  cells: FacecamGeometry['cells'];
  /** Tells one video element and its file from another: what the tiles are cut from. */
  source: string;
  /** Without it the tiles let every press through. */
  onCamPress?: (press: PointerEvent<HTMLElement>, index: number) => void;
}

/** The cams, cut live out of the video that plays beside them. */
export function CamTiles({ cells, source, onCamPress }: CamTilesProps) {
  const t = useT();
  const layer = useRef<HTMLElement>(null);
  const painter = useFramePainter(layer, source);
  useLayoutEffect(() => {
    if (!layer.current) return;
    const sizes = new ResizeObserver(() => painter.arrange(paintingsOf(layer.current, cells)));
    sizes.observe(layer.current);
    return () => sizes.disconnect();
  }, [painter, cells]);
  return (
    <section ref={layer} className="sv-cams" aria-label={t(previewMessages.facecams)}>
      {cells.map(({ rect }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a cam is its place in the block
        <canvas key={index} style={percentRect(rect)} />
      ))}
      {onCamPress &&
        cells.map(({ rect }, index) => (
          <div
            // biome-ignore lint/suspicious/noArrayIndexKey: a cam is its place in the block
            key={index}
            className="sv-cam"
            style={percentRect(rect)}
            title={t(previewMessages.moveCam)}
            onPointerDown={(press) => onCamPress(press, index)}
          />
        ))}
    </section>
  );
}

/** At the screen's own resolution. */
function paintingsOf(layer: HTMLElement | null, cells: FacecamGeometry['cells']): Painting[] {
  const size = (shown = 0) => Math.max(1, Math.round(shown * devicePixelRatio));
  const canvases = layer?.querySelectorAll('canvas');
  return cells.map(({ crop }, index) => ({
    width: size(canvases?.[index]?.clientWidth),
    height: size(canvases?.[index]?.clientHeight),
    place: uncroppedRect(WHOLE, crop),
  }));
}
