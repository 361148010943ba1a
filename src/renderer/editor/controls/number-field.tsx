import { type KeyboardEvent, type PointerEvent, useId, useRef, useState } from 'react';
import { type NumberRules, scrubbed, shownNumber, typedNumber, withinRules } from './number-entry.ts';
import { ResetValue } from './reset-value.tsx';

const SCRUB_START_PX = 3;

interface NumberFieldProps extends NumberRules {
  label: string;
  /** Stands after the label. */
  unit?: string;
  value: number;
  /** What the value usually is; while it is another one, a button brings it back. */
  reset?: number | undefined;
  onChange: (value: number, final: boolean) => void;
}

/** A number to type, or to change by dragging sideways on it. */
export function NumberField({ label, unit, value, reset, onChange, ...rules }: NumberFieldProps) {
  const id = useId();
  const [typed, setTyped] = useState<string>();
  const cancelled = useRef(false);
  const press = useRef<{ x: number; value: number; reported?: number }>(null);
  const shown = shownNumber(value, rules.decimals);

  function scrub({ currentTarget, pointerId, clientX, buttons }: PointerEvent<HTMLInputElement>) {
    const from = press.current;
    if (!from) return;
    // Let go where the field could not see it.
    if (buttons === 0) return release();
    const travel = clientX - from.x;
    if (from.reported === undefined) {
      if (Math.abs(travel) < SCRUB_START_PX) return;
      currentTarget.setPointerCapture(pointerId);
      // The keyboard goes back to the Editor, where the drag can be undone.
      currentTarget.blur();
    }
    from.reported = scrubbed(from.value, travel, rules);
    onChange(from.reported, false);
  }

  function release() {
    const reported = press.current?.reported;
    press.current = null;
    if (reported !== undefined) onChange(reported, true);
  }

  function settle() {
    const number = cancelled.current || typed === undefined ? null : typedNumber(typed);
    cancelled.current = false;
    setTyped(undefined);
    if (number !== null && number !== value) onChange(withinRules(number, rules), true);
  }

  return (
    <div className="sv-control">
      <div className="sv-control-head">
        <label htmlFor={id}>
          {label} {unit && <i>{unit}</i>}
        </label>
        {reset !== undefined && shownNumber(reset, rules.decimals) !== shown && (
          <ResetValue
            name={label}
            onReset={() => {
              setTyped(undefined);
              onChange(reset, true);
            }}
          />
        )}
      </div>
      <input
        id={id}
        className="sv-field sv-number"
        inputMode="decimal"
        autoComplete="off"
        spellCheck={false}
        value={typed ?? shown}
        onChange={(event) => setTyped(event.target.value)}
        onKeyDown={(event) => {
          if (event.key === 'Tab' && !event.shiftKey) goOn(event);
          if (event.key !== 'Enter' && event.key !== 'Escape') return;
          cancelled.current = event.key === 'Escape';
          event.currentTarget.blur();
        }}
        onBlur={settle}
        onPointerDown={(event) => {
          const isTyping = document.activeElement === event.currentTarget;
          if (event.button === 0 && !isTyping) press.current = { x: event.clientX, value };
        }}
        onPointerMove={scrub}
        onPointerUp={(event) => {
          if (press.current && press.current.reported === undefined) event.currentTarget.select();
          release();
        }}
        onPointerCancel={release}
      />
    </div>
  );
}

/** Goes on to the number beside it: the button before that would take Enter after the next one, and reset it. */
function goOn(event: KeyboardEvent<HTMLInputElement>) {
  const next = event.currentTarget.parentElement?.nextElementSibling?.querySelector<HTMLInputElement>('.sv-number');
  if (!next) return;
  event.preventDefault();
  next.focus();
  next.select();
}
