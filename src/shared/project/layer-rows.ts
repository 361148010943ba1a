import type { Lane, Project } from './document.ts';
import { byStartThenId } from './order.ts';
import type { Overlay } from './overlay.ts';
import { overlaps } from './time.ts';

/** The rows that pictures, video layers, shapes and texts share; row 0 is shown as Layer 1. */
export const LAYER_ROWS = 3;

const GRAPHIC_LANES = ['overlays', 'shapes', 'texts'] as const satisfies readonly Lane[];
type GraphicLane = (typeof GRAPHIC_LANES)[number];
export type Graphic = Project[GraphicLane][number];

export function isGraphicLane(lane: Lane): lane is GraphicLane {
  return lane === 'overlays' || lane === 'shapes' || lane === 'texts';
}

export function graphics(project: Project): Graphic[] {
  return [...project.overlays, ...project.shapes, ...project.texts];
}

/** The row in which each graphic is shown. Its stored row is a wish that holds while that row is free. */
export function visualRows(project: Project): ReadonlyMap<string, number> {
  const all = graphics(project);
  const placed: Graphic[][] = Array.from({ length: LAYER_ROWS }, () => []);
  const rows = new Map<string, number>();
  const isFree = (row: number, item: Graphic) => !placed[row]?.some((other) => overlaps(other, item));
  const put = (item: Graphic, row: number) => {
    placed[row]?.push(item);
    rows.set(item.id, row);
  };

  for (const item of all) {
    if (item.row !== undefined && isFree(item.row, item)) put(item, item.row);
  }
  for (const item of all.filter(({ id }) => !rows.has(id)).sort(byStartThenId)) {
    const free = placed.findIndex((_, row) => isFree(row, item));
    put(item, free === -1 ? LAYER_ROWS - 1 : free);
  }
  return rows;
}

/** Layers in the order in which they are drawn: a higher row over a lower one. */
export function stackLayers<Layer extends Overlay>(project: Project, layers: readonly Layer[]): Layer[] {
  const rows = visualRows(project);
  return layers.toSorted((one, other) => (rows.get(one.id) ?? 0) - (rows.get(other.id) ?? 0));
}
