import { clamp } from '../../shared/clamp.ts';
import { isNotch, isPinch, travel, type Wheel, wheelNotches } from './wheel.ts';

const MAX_PINCH = Math.log(1.25);
const NOTCH_LOG = Math.log(1.1);
const SCROLL_PAUSE_MS = 250;
const TOLERANCE = 1e-9;

/** A pinch carries the natural logarithm of the zoom factor; anything else signed notches. Positive zooms in. */
export interface ZoomAmount {
  pinch: boolean;
  amount: number;
}

/** What has not been spent on a zoom level yet. */
export interface LevelCarry {
  pinch: boolean;
  value: number;
}

interface GestureInput {
  zooms: boolean;
  pinch: boolean;
  notch: boolean;
  at: number;
}

export interface ZoomGesture {
  kind: 'scroll' | 'zoom' | 'pinch';
  /** When it began; also tells one gesture from another. */
  begun: number;
  at: number;
}

export const wheelZoom = (event: Wheel, ctrlHeld: boolean): ZoomAmount =>
  isPinch(event, ctrlHeld)
    ? { pinch: true, amount: clamp(-travel(event) / 100, -MAX_PINCH, MAX_PINCH) }
    : { pinch: false, amount: wheelNotches(event) };

export const zoomNotches = ({ pinch, amount }: ZoomAmount) => (pinch ? amount / NOTCH_LOG : amount);

export const zoomBy = (zoom: number, { pinch, amount }: ZoomAmount, perNotch: number) =>
  zoom * (pinch ? Math.exp(amount) : perNotch ** amount);

export const gestureInput = (event: Wheel, ctrlHeld: boolean): GestureInput => ({
  zooms: event.ctrlKey || event.metaKey,
  pinch: isPinch(event, ctrlHeld),
  notch: isNotch(event),
  at: event.timeStamp,
});

/** Whether a run of wheel events scrolls or zooms. Smooth travel never turns a scrolling run into a zoom. */
export function nextZoomGesture(gesture: ZoomGesture | null | undefined, input: GestureInput): ZoomGesture {
  const own = input.pinch ? 'pinch' : input.zooms ? 'zoom' : 'scroll';
  const continues = gesture && input.at >= gesture.at && input.at - gesture.at <= SCROLL_PAUSE_MS;
  if (!continues) return { kind: own, begun: input.at, at: input.at };
  const kind = input.pinch || input.notch || gesture.kind === 'zoom' ? own : gesture.kind;
  return { kind, begun: kind === gesture.kind ? gesture.begun : input.at, at: input.at };
}

/** Steps through ascending zoom levels. Keep the carry within one gesture only. */
export function stepLevels(
  levels: readonly number[],
  current: number,
  carry: LevelCarry | null | undefined,
  { pinch, amount }: ZoomAmount,
): { index: number; carry: LevelCarry } {
  const last = levels.length - 1;
  const kept = carry && carry.pinch === pinch && (pinch || carry.value * amount >= 0) ? carry.value : 0;
  const step = (from: number, to: number) => (pinch ? Math.log((levels[to] ?? 1) / (levels[from] ?? 1)) : 1);
  let value = kept + amount;
  let index = clamp(current, 0, last);
  while (index < last && value >= step(index, index + 1) - TOLERANCE) {
    value -= step(index, index + 1);
    index++;
  }
  while (index > 0 && value <= -step(index - 1, index) + TOLERANCE) {
    value += step(index - 1, index);
    index--;
  }
  if ((index === last && value > 0) || (index === 0 && value < 0)) value = 0;
  return { index, carry: { pinch, value } };
}
