const LINE_PX = 40;
const PAGE_PX = 800;
/** Smooth travel worth one notch. */
const NOTCH_PX = 50;
/** The legacy wheel value of one notch. */
const TICK = 120;

/** What these rules read of a wheel event; the legacy values may be missing. */
export type Wheel = Pick<
  WheelEvent,
  'deltaX' | 'deltaY' | 'deltaMode' | 'ctrlKey' | 'metaKey' | 'shiftKey' | 'timeStamp'
> & {
  wheelDeltaX?: number;
  wheelDeltaY?: number;
};

export const wheelPixels = (delta: number, unit: number) =>
  unit === 1 ? delta * LINE_PX : unit === 2 ? delta * PAGE_PX : delta;

/** How far the event scrolls, in pixels: down, or to the right when it only moves sideways. */
export const travel = (event: Wheel) => wheelPixels(event.deltaY || event.deltaX, event.deltaMode);

/** Whether the event is a notch of a mouse wheel rather than smooth travel. */
export function isNotch(event: Wheel): boolean {
  const raw = Math.abs((event.deltaY ? event.wheelDeltaY : event.wheelDeltaX) ?? 0);
  return raw > 0 && raw % TICK === 0 && raw !== Math.round(3 * Math.abs(travel(event)));
}

/** A pinch on a trackpad arrives as Ctrl and wheel while no Ctrl key is held. */
export const isPinch = (event: Wheel, ctrlHeld: boolean) =>
  event.ctrlKey &&
  !ctrlHeld &&
  event.deltaX === 0 &&
  Math.abs(event.wheelDeltaY ?? 0) === TICK &&
  Math.abs(wheelPixels(event.deltaY, event.deltaMode)) < NOTCH_PX;

/** Signed notches: positive when the wheel turns up, a share of one for smooth travel. */
export function wheelNotches(event: Wheel): number {
  const px = travel(event);
  if (px === 0) return 0;
  return isNotch(event) ? -Math.sign(px) : Math.min(1, Math.max(-1, -px / NOTCH_PX));
}
