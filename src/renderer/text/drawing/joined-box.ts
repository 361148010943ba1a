/** How far a line's letters reach. */
interface LineExtent {
  left: number;
  right: number;
}

interface Box extends LineExtent {
  top: number;
  bottom: number;
}

interface Point {
  x: number;
  y: number;
}

interface BoxRoom {
  padX: number;
  padY: number;
  radius: number;
}

/** Where lines meet, from the top of the first to the bottom of the last. */
export function lineEdges(lines: readonly { middle: number }[], lineHeight: number): number[] {
  const middles = lines.map(({ middle }) => middle);
  const [first, last] = [middles[0], middles.at(-1)];
  if (first === undefined || last === undefined) return [];
  const between = middles.slice(1).map((middle, index) => (middle + (middles[index] ?? middle)) / 2);
  return [first - lineHeight / 2, ...between, last + lineHeight / 2];
}

/** One outline with round corners about the boxes of all lines, as the path text of an SVG; empty without lines. */
export function joinedBoxPath(
  lines: readonly LineExtent[],
  edges: readonly number[],
  { padX, padY, radius }: BoxRoom,
): string {
  const boxes = lines.flatMap(({ left, right }, index): Box[] => {
    const [top, bottom] = [edges[index], edges[index + 1]];
    if (top === undefined || bottom === undefined) return [];
    return [{ left: left - padX, right: right + padX, top: top - padY, bottom: bottom + padY }];
  });
  return boxes.length > 0 ? roundedPath(outline(evenOut(boxes, 2 * radius)), radius) : '';
}

/** Gives neighbours that are nearly as wide the same sides, since there is no room for round corners between them. */
function evenOut(boxes: readonly Box[], step: number): Box[] {
  const even = boxes.map((box) => ({ ...box }));
  let changed = true;
  while (changed) {
    changed = false;
    for (const [index, lower] of even.slice(1).entries()) {
      const upper = even[index] ?? lower;
      const [left, right] = [Math.abs(upper.left - lower.left), Math.abs(upper.right - lower.right)];
      if ((left === 0 && right === 0) || left >= step || right >= step) continue;
      upper.left = lower.left = Math.min(upper.left, lower.left);
      upper.right = lower.right = Math.max(upper.right, lower.right);
      changed = true;
    }
  }
  return even;
}

/** The corners of all boxes together, clockwise from the top right. */
function outline(boxes: readonly Box[]): Point[] {
  const heights = [...new Set(boxes.flatMap(({ top, bottom }) => [top, bottom]))].sort((one, other) => one - other);
  const bands: Box[] = [];
  for (const [index, bottom] of heights.slice(1).entries()) {
    const top = heights[index] ?? bottom;
    const covering = boxes.filter((box) => box.top <= top && box.bottom >= bottom);
    if (covering.length === 0) continue;
    const left = Math.min(...covering.map((box) => box.left));
    const right = Math.max(...covering.map((box) => box.right));
    const above = bands.at(-1);
    if (above?.left === left && above.right === right) above.bottom = bottom;
    else bands.push({ left, right, top, bottom });
  }
  const down = bands.flatMap(({ right: x, top, bottom }) => [
    { x, y: top },
    { x, y: bottom },
  ]);
  const up = bands.toReversed().flatMap(({ left: x, top, bottom }) => [
    { x, y: bottom },
    { x, y: top },
  ]);
  return turningPoints([...down, ...up]);
}

/** Leaves out the points of a closed outline at which it goes straight on. */
function turningPoints(points: readonly Point[]): Point[] {
  const goesOn = ({ x, y }: Point, index: number, all: readonly Point[]) => {
    const [before, after] = [all.at(index - 1), all[(index + 1) % all.length]];
    return (before?.x === x && after?.x === x) || (before?.y === y && after?.y === y);
  };
  const turning = [...points];
  while (turning.length > 4) {
    const straight = turning.findIndex(goesOn);
    if (straight < 0) break;
    turning.splice(straight, 1);
  }
  return turning;
}

/** No corner takes more than half of the sides that meet in it. */
function roundedPath(corners: readonly Point[], radius: number): string {
  const commands = corners.map((corner, index) => {
    const before = corners.at(index - 1) ?? corner;
    const after = corners[(index + 1) % corners.length] ?? corner;
    const [coming, going] = [sideTo(before, corner), sideTo(corner, after)];
    const round = Math.max(0, Math.min(radius, coming.length / 2, going.length / 2));
    const start = `${number(corner.x - coming.x * round)} ${number(corner.y - coming.y * round)}`;
    const line = `${index === 0 ? 'M' : 'L'}${start}`;
    if (round === 0) return line;
    const isOutward = coming.x * going.y - coming.y * going.x > 0;
    const end = `${number(corner.x + going.x * round)} ${number(corner.y + going.y * round)}`;
    return `${line} A${number(round)} ${number(round)} 0 0 ${isOutward ? 1 : 0} ${end}`;
  });
  return `${commands.join(' ')} Z`;
}

/** The direction from one corner to the next, and how far it is. */
function sideTo(from: Point, to: Point): Point & { length: number } {
  const length = Math.hypot(to.x - from.x, to.y - from.y);
  return length === 0 ? { x: 0, y: 0, length } : { x: (to.x - from.x) / length, y: (to.y - from.y) / length, length };
}

const number = (value: number) => String(Math.round(value * 100) / 100);
