import type { Project } from '../../../../shared/project/document.ts';
import { clipEnd } from '../../../../shared/project/time.ts';
import { type PlacedRow, rowItems } from '../layout/rows.ts';

/** In pixels of the lanes. */
export interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

export const boxBetween = (one: { x: number; y: number }, other: { x: number; y: number }): Box => ({
  left: Math.min(one.x, other.x),
  top: Math.min(one.y, other.y),
  right: Math.max(one.x, other.x),
  bottom: Math.max(one.y, other.y),
});

/** The items whose blocks the marquee touches. The sound of a main-track clip goes with its picture alone. */
export function itemsIn(
  { left, top, right, bottom }: Box,
  project: Project,
  rows: readonly PlacedRow[],
  zoom: number,
): string[] {
  const touched = rows.filter((row) => row.kind !== 'audio' && row.top < bottom && top < row.top + row.height);
  const items = touched.flatMap((row) => rowItems(project, row));
  const ids = items.filter((item) => item.start * zoom < right && left < clipEnd(item) * zoom).map(({ id }) => id);
  return [...new Set(ids)];
}
