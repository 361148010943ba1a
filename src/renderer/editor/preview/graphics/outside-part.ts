import type { Size } from '../../../../shared/render/framing.ts';
import { graphicsReach } from '../../geometry/constraints.ts';
import type { Box } from './box-gestures.ts';

/** As good as inside. */
const INSIDE = 0.001;

/** The part of a box that the frame cuts off, as a clip path of the box itself; nothing when all of it shows. */
export function outsidePart(box: Box, { width, height }: Size): string | undefined {
  if (!(width > 0 && height > 0)) return undefined;
  const reach = graphicsReach([box], width / height);
  if (reach.x <= INSIDE && reach.y <= INSIDE) return undefined;
  const [w, h] = [(box.w / 100) * width, (box.h / 100) * height];
  const [x, y] = [(box.x / 100) * width, (box.y / 100) * height];
  const angle = (box.rotation * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const corners = [
    [0, 0],
    [width, 0],
    [width, height],
    [0, height],
  ] as const;
  // The frame as the box sees it from its own corner, before its turn.
  const frame = corners.map(([across, down]) => {
    const [dx, dy] = [across - x, down - y];
    return [dx * cos + dy * sin + w / 2, dy * cos - dx * sin + h / 2] as const;
  });
  const outline = [
    [0, 0],
    [w, 0],
    [w, h],
    [0, h],
  ] as const;
  const path = (points: readonly (readonly [number, number])[]) =>
    `M${points.map((point) => point.map((value) => Math.round(value * 100) / 100).join(' ')).join('L')}Z`;
  return `path(evenodd, "${path(outline)}${path(frame)}")`;
}
