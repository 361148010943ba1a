import './cams.css';
import { type PointerEvent, useEffect, useLayoutEffect, useRef } from 'react';
import type { FacecamGeometry } from '../../../shared/facecams/geometry.ts';
import { useT } from '../../words/use-t.ts';
import { editorMessages } from '../../workspace/editor-messages.ts';
import { percentRect } from '../geometry/picture-style.ts';
import { isDrawable, onEachFrame, pictureBeside } from '../pieces/picture-beside.ts';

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
  const latest = useRef(cells);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another source is another video
  useEffect(() => {
    const video = pictureBeside(layer.current);
    if (!layer.current || !video) return;
    const draw = () => drawCams(layer.current, latest.current);
    const stop = onEachFrame(video, draw);
    const sizes = new ResizeObserver(draw);
    sizes.observe(layer.current);
    return () => {
      stop();
      sizes.disconnect();
    };
  }, [source]);
  useLayoutEffect(() => {
    latest.current = cells;
    drawCams(layer.current, cells);
  }, [cells]);
  return (
    <section ref={layer} className="sv-cams" aria-label={t(editorMessages.facecams)}>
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
            title={t(editorMessages.moveCam)}
            onPointerDown={(press) => onCamPress(press, index)}
          />
        ))}
    </section>
  );
}

/** At the screen's own resolution. Without a frame to cut from, the tiles keep what they show. */
function drawCams(layer: HTMLElement | null, cells: FacecamGeometry['cells']) {
  const video = pictureBeside(layer);
  if (!layer || !(video instanceof HTMLVideoElement) || !isDrawable(video)) return;
  const { videoWidth: width, videoHeight: height } = video;
  for (const [index, canvas] of layer.querySelectorAll('canvas').entries()) {
    const cell = cells[index];
    const size = (shown: number) => Math.max(1, Math.round(shown * devicePixelRatio));
    const [w, h] = [size(canvas.clientWidth), size(canvas.clientHeight)];
    // Setting a size clears the canvas.
    if (canvas.width !== w) canvas.width = w;
    if (canvas.height !== h) canvas.height = h;
    if (!cell) continue;
    const [x0, y0, x1, y1] = cell.crop;
    canvas
      .getContext('2d')
      ?.drawImage(video, x0 * width, y0 * height, (x1 - x0) * width, (y1 - y0) * height, 0, 0, w, h);
  }
}
