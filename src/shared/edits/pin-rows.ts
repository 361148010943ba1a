import type { Project } from '../project/document.ts';
import { keptList, patched } from '../project/kept.ts';
import { type Graphic, graphics, LAYER_ROWS, visualRows } from '../project/layer-rows.ts';
import { overlaps } from '../project/time.ts';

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
