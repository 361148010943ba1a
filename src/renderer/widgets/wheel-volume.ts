import { useEffect, useRef, useState } from 'react';
import { clamp } from '../../shared/clamp.ts';
import { type Wheel, wheelNotches } from './wheel.ts';

const VOLUME_STEP = 0.05;
/** The same step for sliders in percent. */
export const VOLUME_STEP_PERCENT = 5;
const WHEEL_STEP_PX = 50;
const WHEEL_PAUSE_MS = 250;
const WHEEL_SHOW_MS = 1000;

/** Travel not yet spent on a step. */
export interface WheelCarry {
  px: number;
  at: number;
}

let reversed = false;

/** Told at start and on every focus whether the system scrolls with the hand. */
export const followHand = (naturalScrolling: boolean) => {
  reversed = naturalScrolling;
};
export const scrollReversed = () => reversed;

export const isVolumeWheel = (event: Wheel) =>
  !event.ctrlKey && !event.shiftKey && event.deltaY !== 0 && Math.abs(event.deltaY) > Math.abs(event.deltaX);

/** At most one step for each event, however far it travels; +1 is louder. */
export function wheelStep(
  carry: WheelCarry | undefined,
  event: Wheel,
  natural = false,
): { step: -1 | 0 | 1; carry: WheelCarry | undefined } {
  if (!isVolumeWheel(event)) return { step: 0, carry: undefined };
  const px = -wheelNotches(event) * WHEEL_STEP_PX;
  const belongs = carry && event.timeStamp - carry.at <= WHEEL_PAUSE_MS && Math.sign(carry.px) === Math.sign(px);
  const total = (belongs ? carry.px : 0) + px;
  if (Math.abs(total) < WHEEL_STEP_PX) return { step: 0, carry: { px: total, at: event.timeStamp } };
  return { step: total < 0 !== natural ? 1 : -1, carry: { px: 0, at: event.timeStamp } };
}

export const stepVolume = (volume: number, step: number) =>
  clamp(Math.round((volume + step * VOLUME_STEP) * 100) / 100, 0, 1);

/** A player's wheel: `onWheel` for it to call, and whether to show the volume just now. */
export function useWheelVolume(onStep: (step: -1 | 1) => void) {
  const [showing, setShowing] = useState(false);
  const carry = useRef<WheelCarry>(undefined);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const onWheel = (event: Wheel) => {
    const { step, carry: next } = wheelStep(carry.current, event, reversed);
    carry.current = next;
    if (!next) return;
    setShowing(true);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setShowing(false), WHEEL_SHOW_MS);
    if (step) onStep(step);
  };
  return { onWheel, showing };
}
