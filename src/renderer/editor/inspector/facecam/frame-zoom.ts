import { clamp } from '../../../../shared/clamp.ts';
import { type ZoomAmount, zoomBy } from '../../../widgets/wheel-zoom.ts';

/** In percent: at 100, a pixel of the video is a pixel on screen. */
export type FrameZoom = 'fit' | number;

const ZOOM_STEPS = [50, 75, 100, 125, 150, 200, 300, 400];
const ZOOM = { least: 50, most: 400 } as const;
const PER_NOTCH = 1.25;

function stepFacecamZoom(zoom: FrameZoom, direction: number): FrameZoom {
  if (zoom === 'fit') return direction > 0 ? 100 : zoom;
  if (direction > 0) return ZOOM_STEPS.find((step) => step > zoom) ?? ZOOM.most;
  return ZOOM_STEPS.findLast((step) => step < zoom) ?? 'fit';
}

/** The fit is what "fit" comes to, in percent: zooming out ends there. */
export function facecamZoomFromWheel(zoom: FrameZoom, fit: number, input: ZoomAmount): FrameZoom {
  const { pinch, amount } = input;
  if (amount === 0 || (zoom === 'fit' && amount < 0)) return zoom;
  if (!pinch && Math.abs(amount) === 1) return stepFacecamZoom(zoom, amount);
  const from = zoom === 'fit' ? fit : zoom;
  const next = clamp(zoomBy(from, input, PER_NOTCH), Math.min(fit, ZOOM.least), ZOOM.most);
  return amount < 0 && from > fit && next <= fit ? 'fit' : next;
}
