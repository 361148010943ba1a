/*
 * Draws a slider that picks a clip's length from a fixed row of stops. The parent owns the length:
 * pointer and keyboard both end in `go`, which reports a new stop through `onChange`, and the knob
 * moves once the new `seconds` comes back. A length between stops is shown as it is in the words,
 * while the knob sits at the nearest stop.
 */
import './capture-control.css';
import { type CSSProperties, type KeyboardEvent, type PointerEvent, useRef } from 'react';
import { clamp } from '../../../shared/clamp.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { captureText } from './capture-text.ts';
import { clippingMessages } from './clipping-messages.ts';

const STOPS = [10, 15, 20, 30, 45, 60, 90, 120] as const;
const LAST = STOPS.length - 1;

/** The stop that comes closest to a length. */
const stopOf = (seconds: number) =>
  STOPS.reduce((best, stop, place) => {
    // The strict comparison leaves a tie with the shorter stop: 25 is 5 away from both 20 and 30,
    // and stays at 20.
    return Math.abs(stop - seconds) < Math.abs((STOPS[best] ?? 0) - seconds) ? place : best;
  }, 0);

interface CaptureControlProps {
  seconds: number;
  onChange: (seconds: number) => void;
}

/** How long a clip is to be. */
export function CaptureControl({ seconds, onChange }: CaptureControlProps) {
  const t = useT();
  const rail = useRef<HTMLSpanElement>(null);
  const place = stopOf(seconds);
  const go = (to: number) => {
    const stop = STOPS[clamp(to, 0, LAST)];
    // A drag calls this on every move, so an unchanged stop is not reported again.
    if (stop !== undefined && stop !== seconds) onChange(stop);
  };
  const drag = ({ currentTarget, pointerId, clientX }: PointerEvent) => {
    const box = rail.current?.getBoundingClientRect();
    // Stops are evenly spaced along the rail, whatever their seconds: halfway is 3.5, rounded to
    // place 4, which is 45 seconds. Moves without a captured pointer are mere hovering.
    if (box && currentTarget.hasPointerCapture(pointerId)) go(Math.round(((clientX - box.left) / box.width) * LAST));
  };
  const press = (event: KeyboardEvent) => {
    const to = {
      Home: 0,
      End: LAST,
      ArrowLeft: place - 1,
      ArrowDown: place - 1,
      ArrowRight: place + 1,
      ArrowUp: place + 1,
    }[event.key];
    // Other keys, such as Tab, keep their usual effect and go on to the handlers further out.
    if (to === undefined) return;
    event.preventDefault();
    event.stopPropagation();
    go(to);
  };
  const text = captureText(seconds, t);
  const label = t(clippingMessages.clipLength);
  return (
    <div
      role="slider"
      tabIndex={0}
      className="sv-capture-length"
      title={label}
      aria-label={label}
      aria-valuemin={STOPS[0]}
      aria-valuemax={STOPS[LAST]}
      aria-valuenow={seconds}
      aria-valuetext={text}
      style={{ '--at': `${(place / LAST) * 100}%` } as CSSProperties}
      onKeyDown={press}
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        // Must come before `drag`, which ignores a pointer that isn't captured; it also keeps the
        // moves coming once the pointer leaves the control.
        event.currentTarget.setPointerCapture(event.pointerId);
        drag(event);
      }}
      onPointerMove={drag}
    >
      <Icon name="q-timer" />
      <span ref={rail} className="sv-capture-rail" />
      <b>{text}</b>
    </div>
  );
}
