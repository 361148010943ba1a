import type { PointerEvent } from 'react';
import type { Point } from '../../widgets/menu-place.ts';
import { swallowClick } from '../../widgets/swallow-click.ts';
import { opacityAt, springBack } from './motions.ts';

const DRAG_PX = 6;
/** A pointer that has rested this long has no speed left, in milliseconds. */
const REST_MS = 100;

/** Whether a drag of this many pixels, at this speed in pixels per millisecond, throws the card away. */
const swipedAway = (distance: number, speed: number) => distance > 80 || (distance > 24 && speed > 0.5);

/** Lets a pressed card follow the pointer; where it is thrown away it is left to `onAway`, else it springs back. */
export function swipe(press: PointerEvent<HTMLElement>, onAway: (at: Point) => void) {
  if (press.button !== 0 || !press.isPrimary) return;
  const card = press.currentTarget;
  const { pointerId, clientX, clientY } = press;
  let at: Point = { x: 0, y: 0 };
  let movedAt = press.timeStamp;
  let speed = 0;
  let isDragged = false;
  const listening = new AbortController();
  const options = { signal: listening.signal };

  const move = (event: globalThis.PointerEvent) => {
    if (event.pointerId !== pointerId) return;
    const next = { x: event.clientX - clientX, y: event.clientY - clientY };
    if (!isDragged && Math.hypot(next.x, next.y) < DRAG_PX) return;
    if (!isDragged) card.setPointerCapture(pointerId);
    isDragged = true;
    speed = Math.hypot(next.x - at.x, next.y - at.y) / Math.max(1, event.timeStamp - movedAt);
    at = next;
    movedAt = event.timeStamp;
    Object.assign(card.style, { translate: `${at.x}px ${at.y}px`, opacity: opacityAt(at) });
  };
  const end = (event: globalThis.PointerEvent) => {
    if (event.pointerId !== pointerId) return;
    listening.abort();
    if (!isDragged) return;
    swallowClick();
    const lastSpeed = event.timeStamp - movedAt > REST_MS ? 0 : speed;
    if (swipedAway(Math.hypot(at.x, at.y), lastSpeed)) onAway(at);
    else springBack(card, at);
  };
  addEventListener('pointermove', move, options);
  addEventListener('pointerup', end, options);
  addEventListener('pointercancel', end, options);
}
