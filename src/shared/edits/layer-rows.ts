import type { Lane, Project } from '../project/document.ts';
import { keptList, patched } from '../project/kept.ts';
import { byStartThenId } from '../project/order.ts';
import type { Overlay } from '../project/overlay.ts';
import { overlaps } from '../project/time.ts';

/** The rows that pictures, video layers, shapes and texts share; row 0 is shown as Layer 1. */
export const LAYER_ROWS = 3;

export const GRAPHIC_LANES = ['overlays', 'shapes', 'texts'] as const satisfies readonly Lane[];
export type GraphicLane = (typeof GRAPHIC_LANES)[number];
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

/** A new graphic in the row that it wishes for, else in the lowest free one: those that are there stay in theirs. */
export function inFreeRow<Item extends Graphic>(project: Project, item: Item): Item {
  const rows = visualRows(project);
  const isFree = (row: number) => !graphics(project).some((it) => rows.get(it.id) === row && overlaps(it, item));
  const row = [item.row ?? 0, ...Array(LAYER_ROWS).keys()].find(isFree) ?? LAYER_ROWS - 1;
  return { ...item, row };
}

/** Stores the row that every graphic is shown in, so that the others stay in theirs while one of them moves. */
export function pinRows(project: Project): Project {
  const rows = visualRows(project);
  const pinned = <Item extends Graphic>(items: Item[]): Item[] =>
    keptList(
      items,
      items.map((item) => patched<Graphic>(item, { row: rows.get(item.id) ?? 0 }) as Item),
    );
  return patched(project, {
    overlays: pinned(project.overlays),
    shapes: pinned(project.shapes),
    texts: pinned(project.texts),
  });
}

/** Layers in the order in which they are drawn: a higher row over a lower one. */
export function stackLayers<Layer extends Overlay>(project: Project, layers: readonly Layer[]): Layer[] {
  const rows = visualRows(project);
  return layers.toSorted((one, other) => (rows.get(one.id) ?? 0) - (rows.get(other.id) ?? 0));
}
