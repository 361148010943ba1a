/** The least distance between a menu and the window's edges. */
const EDGE = 4;

export interface Point {
  x: number;
  y: number;
}
interface Size {
  width: number;
  height: number;
}

/** Where a menu about an element opens: at the pointer for a right click, else just under the element. */
export function menuPoint(
  event: { button?: number; clientX: number; clientY: number },
  element?: Element | null,
): Point {
  if (event.button === 2 || !element) return { x: event.clientX, y: event.clientY };
  const { left, bottom } = element.getBoundingClientRect();
  return { x: left + 8, y: bottom + 2 };
}

/** Keeps a menu inside the window: downward when it fits, else upward, else as high as it goes. */
export function placeMenu(at: Point, menu: Size, view: Size): { left: number; top: number; up: boolean } {
  const left = Math.max(EDGE, Math.min(at.x, view.width - menu.width - EDGE));
  if (at.y + menu.height + EDGE <= view.height) return { left, top: at.y, up: false };
  if (at.y - menu.height >= EDGE) return { left, top: at.y - menu.height, up: true };
  return { left, top: Math.max(EDGE, view.height - menu.height - EDGE), up: false };
}

/** The next row that can be chosen, wrapping around; from before the first or after the last when none is active. */
export function nextEnabled(
  items: readonly { enabled: boolean }[],
  from: number | undefined,
  step: 1 | -1,
): number | undefined {
  const count = items.length;
  let index = from ?? (step === 1 ? -1 : count);
  for (let tries = 0; tries < count; tries++) {
    index = (index + step + count) % count;
    if (items[index]?.enabled) return index;
  }
  return undefined;
}
