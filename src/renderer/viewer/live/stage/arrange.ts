import type { ViewerSession } from '../session/session.ts';
import type { Place } from '../tile/place.ts';

export type Size = Pick<Place, 'width' | 'height'>;

export const GAP = 8;
const SHAPE = 16 / 9;

/** How wide a picture shows in a place. */
const pictureWidth = ({ width, height }: Size) => Math.min(width, height * SHAPE);

/** So many places in rows of a number of columns, in the middle of an area; "fit" gives each the shape of a picture. */
function inColumns(count: number, columns: number, area: Place, fill: boolean): Place[] {
  const rows = Math.ceil(count / columns);
  const cell = {
    width: (area.width - (columns - 1) * GAP) / columns,
    height: (area.height - (rows - 1) * GAP) / rows,
  };
  const width = fill ? cell.width : pictureWidth(cell);
  const height = fill ? cell.height : width / SHAPE;
  const spanOf = (places: number, size: number) => places * size + (places - 1) * GAP;
  const top = area.top + (area.height - spanOf(rows, height)) / 2;
  return Array.from({ length: count }, (_, place) => {
    const row = Math.floor(place / columns);
    const inRow = Math.min(columns, count - row * columns);
    const left = area.left + (area.width - spanOf(inRow, width)) / 2;
    return { width, height, left: left + (place % columns) * (width + GAP), top: top + row * (height + GAP) };
  });
}

/** The rows and columns that make the pictures largest. */
function asGrid(count: number, area: Place, fill: boolean): Place[] {
  const choices = Array.from({ length: count }, (_, columns) => inColumns(count, columns + 1, area, fill));
  const widthIn = ([first]: Place[]) => (first ? pictureWidth(first) : 0);
  return choices.reduce((best, next) => (widthIn(next) > widthIn(best) ? next : best));
}

/** Where each stream stands, in their order. In "focus" the one at `main` is big, and the rest stand beside it. */
export function arrange(
  { layout, pair, side, fill }: Pick<ViewerSession, 'layout' | 'pair' | 'side' | 'fill'>,
  count: number,
  main: number,
  { width, height }: Size,
): Place[] {
  const area: Place = { left: 0, top: 0, width, height };
  if (count === 0) return [];
  if (count < 3) return inColumns(count, pair === 'side' ? count : 1, area, fill);
  if (layout === 'rows') return inColumns(count, count, area, fill);
  if (layout === 'grid') return asGrid(count, area, fill);
  const sideWidth = (width - GAP) * side;
  const big = inColumns(1, 1, { ...area, width: width - GAP - sideWidth }, fill);
  const rest = inColumns(count - 1, 1, { ...area, left: width - sideWidth, width: sideWidth }, fill);
  return rest.toSpliced(main, 0, ...big);
}

/** The share of the width that lies right of the divider when it is dragged to a place. */
export const sideShare = (x: number, width: number) => (width - x - GAP / 2) / (width - GAP);
