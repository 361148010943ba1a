import type { Media } from '../../../shared/project/media.ts';

const ARROWS: Readonly<Record<string, readonly [across: number, down: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

type Key = Pick<KeyboardEvent, 'key' | 'shiftKey'>;

/** How far an arrow key moves a box over a picture, as shares of it: one pixel, with Shift ten. Nothing for other keys. */
export function arrowTravel({ key, shiftKey }: Key, { width, height }: Pick<Media, 'width' | 'height'>) {
  const arrow = ARROWS[key];
  if (!arrow) return undefined;
  const pixels = shiftKey ? 10 : 1;
  return [(arrow[0] * pixels) / (width || 1280), (arrow[1] * pixels) / (height || 720)] as const;
}
