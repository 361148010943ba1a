import { clamp } from '../../shared/clamp.ts';

const EDGE_PX = 40;
/** Pixels a second at the very edge. */
const EDGE_SPEED = 900;
const EDGE_WAIT_MS = 200;
/** A stalled frame must not make the content jump. */
const LONGEST_FRAME = 0.05;

interface ScrollSpeed {
  box: Element;
  x: number;
  y: number;
}

/** Full speed at the edge, none 40 px before it. */
const towards = (from: number, to: number) => EDGE_SPEED * clamp(1 - (to - from) / EDGE_PX, 0, 1);

const scrolls = (overflow: string) => overflow === 'auto' || overflow === 'scroll';

/** The innermost box around the element that can still scroll towards an edge near the pointer. */
export function scrollSpeed(under: Element, x: number, y: number): ScrollSpeed | undefined {
  for (let box: Element | null = under; box; box = box.parentElement) {
    const { left, right, top, bottom } = box.getBoundingClientRect();
    const { overflowX, overflowY } = getComputedStyle(box);
    const speed = { box, x: 0, y: 0 };
    if (scrolls(overflowX) && box.scrollWidth > box.clientWidth) {
      if (box.scrollLeft > 0) speed.x -= towards(left, x);
      if (Math.ceil(box.scrollLeft) < box.scrollWidth - box.clientWidth) speed.x += towards(x, right);
    }
    if (scrolls(overflowY) && box.scrollHeight > box.clientHeight) {
      if (box.scrollTop > 0) speed.y -= towards(top, y);
      if (Math.ceil(box.scrollTop) < box.scrollHeight - box.clientHeight) speed.y += towards(y, bottom);
    }
    if (speed.x || speed.y) return speed;
  }
  return undefined;
}

/**
 * Scrolls on animation frames for as long as `speedNow` gives a speed, after a short wait. `moved` runs after each
 * step. Gives the action that stops it.
 */
export function startEdgeScroll(speedNow: () => ScrollSpeed | undefined, moved: () => void, ended: () => void) {
  const started = performance.now();
  let last = started;
  // Boxes scroll by whole pixels; what a frame leaves over goes to the next.
  let rest = { x: 0, y: 0 };
  const step = (now: number) => {
    const elapsed = Math.min(LONGEST_FRAME, Math.max(0, now - last) / 1000);
    last = now;
    const speed = speedNow();
    if (!speed) return ended();
    frame = requestAnimationFrame(step);
    if (now - started < EDGE_WAIT_MS) return;
    const x = rest.x + speed.x * elapsed;
    const y = rest.y + speed.y * elapsed;
    rest = { x: x - Math.trunc(x), y: y - Math.trunc(y) };
    speed.box.scrollBy({ left: Math.trunc(x), top: Math.trunc(y), behavior: 'instant' });
    moved();
  };
  let frame = requestAnimationFrame(step);
  return () => cancelAnimationFrame(frame);
}
