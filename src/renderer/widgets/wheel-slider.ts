import { useEffect } from 'react';
import { clamp } from '../../shared/clamp.ts';
import { isVolumeWheel, scrollReversed, type WheelCarry, wheelStep } from './wheel-volume.ts';

const WHEEL_PAUSE_MS = 250;

interface Area {
  units: number;
  slider: HTMLInputElement | null;
  carry?: WheelCarry | undefined;
}

/** Which area a run of wheel events belongs to: the one it began over, or none. */
interface Ownership<Owner> {
  owner: Owner | undefined;
  at: number;
}

export const nextScroll = <Owner>(
  current: Ownership<Owner> | undefined,
  under: Owner | undefined,
  at: number,
): Ownership<Owner> => {
  const goesOn = current && at >= current.at && at - current.at <= WHEEL_PAUSE_MS;
  return { owner: goesOn ? current.owner : under, at };
};

/** The clamped new value, or nothing when it would stay as it is. */
export function slidTo(value: number, min: number, max: number, change: number): number | undefined {
  const moved = clamp(value + change, min, max);
  return moved === value ? undefined : moved;
}

const setValue = (element: HTMLInputElement, value: string) =>
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(element, value);

/** Moves a slider as the user would, so that every handler of a user's move runs. */
export function slide(slider: HTMLInputElement, units: number) {
  const moved = slidTo(Number(slider.value), Number(slider.min || 0), Number(slider.max || 100), units);
  if (moved === undefined || slider.disabled) return;
  // React keeps its own setter on the element and would take the change for its own.
  setValue(slider, String(moved));
  slider.dispatchEvent(new Event('input', { bubbles: true }));
}

const areas = new Map<Element, Area>();
let ownership: Ownership<Area> | undefined;
let listening = false;

function areaUnder(target: EventTarget | null): Area | undefined {
  for (let element = target instanceof Element ? target : null; element; element = element.parentElement) {
    const area = areas.get(element);
    if (area) return area;
  }
  return undefined;
}

function turned(event: WheelEvent) {
  const under = areaUnder(event.target);
  ownership = nextScroll(ownership, under, event.timeStamp);
  if (!under || ownership.owner !== under || !isVolumeWheel(event)) return;
  event.preventDefault();
  event.stopPropagation();
  const { step, carry } = wheelStep(under.carry, event, scrollReversed());
  under.carry = carry;
  if (step && under.slider) slide(under.slider, step * under.units);
}

/** Lets the wheel move a slider while the pointer is over an area: the given one, the area itself, or the first in it. */
export function useWheelSlider(area: Element | null, units: number | undefined, slider?: HTMLInputElement | null) {
  useEffect(() => {
    if (!area || units === undefined) return;
    if (!listening) document.addEventListener('wheel', turned, { capture: true, passive: false });
    listening = true;
    const own = area.matches('input[type="range"]') ? area : area.querySelector('input[type="range"]');
    const entry = { units, slider: slider ?? (own as HTMLInputElement | null) };
    areas.set(area, entry);
    return () => {
      if (areas.get(area) === entry) areas.delete(area);
    };
  }, [area, units, slider]);
}
