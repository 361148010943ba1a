import { type LevelCarry, stepLevels, type ZoomAmount } from '../../../widgets/wheel-zoom.ts';

/** How large the frame is drawn, in percent of the size that fits the stage. */
const LEVELS = [10, 25, 50, 75, 100, 125, 150, 200] as const;
export const ZOOMS = ['fit', ...LEVELS] as const;
export type Zoom = (typeof ZOOMS)[number];

export const zoomScale = (zoom: Zoom) => (zoom === 'fit' ? 1 : zoom / 100);

/** The next levels up or down; the wheel never goes back to "fit", which counts as 100 %. */
export function steppedZoom(zoom: Zoom, carry: LevelCarry | undefined, amount: ZoomAmount) {
  const from = LEVELS.indexOf(zoom === 'fit' ? 100 : zoom);
  const { index, carry: rest } = stepLevels(LEVELS, from, carry, amount);
  return { zoom: index === from ? zoom : (LEVELS[index] ?? zoom), carry: rest };
}
