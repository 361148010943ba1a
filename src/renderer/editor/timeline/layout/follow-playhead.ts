/** All in pixels of the lanes; `x` is where the playhead stands. */

const MARGIN_PX = 24;

export const isOnScreen = (x: number, scrollLeft: number, width: number) => scrollLeft <= x && x <= scrollLeft + width;

/**
 * Where to scroll when the playhead is out of view. It comes back near the edge that it moves away from: unless told
 * otherwise, it has left the view the way that it moves.
 */
export function pageTo(x: number, scrollLeft: number, width: number, backward = x < scrollLeft): number {
  if (isOnScreen(x, scrollLeft, width)) return scrollLeft;
  return Math.max(0, backward ? x - width + MARGIN_PX : x - MARGIN_PX);
}
