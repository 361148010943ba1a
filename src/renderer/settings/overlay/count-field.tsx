import type { KeyboardEvent } from 'react';
import { clamp } from '../../../shared/clamp.ts';
import type { Message } from '../../../shared/words/message.ts';
import { Icon } from '../../widgets/icon.tsx';
import { Field } from '../rows/field.tsx';

const MOST = 1e13;

interface CountFieldProps {
  label: string;
  also?: Message;
  off: boolean;
  value: number;
  onChange: (count: number) => void;
}

export function CountField({ label, also, off, value, onChange }: CountFieldProps) {
  const set = (count: number) => onChange(clamp(Math.floor(count), 0, MOST));
  const steps = { ArrowUp: 1, ArrowDown: -1 };
  const stepByKey = (event: KeyboardEvent) => {
    const step = Object.hasOwn(steps, event.key) && steps[event.key as keyof typeof steps];
    if (!step) return;
    event.preventDefault();
    set(value + step);
  };
  return (
    <Field find={[label]} also={also} off={off}>
      <div className="sv-overlay-field">
        <span className="sv-label">{label}</span>
        <span className="sv-count">
          <input
            className="sv-field"
            inputMode="numeric"
            role="spinbutton"
            aria-label={label}
            aria-valuemin={0}
            aria-valuemax={MOST}
            aria-valuenow={value}
            disabled={off}
            value={String(value)}
            onChange={(event) => set(Number(event.target.value.replace(/\D/g, '')))}
            onKeyDown={stepByKey}
          />
          <span aria-hidden="true">
            <button type="button" tabIndex={-1} disabled={off || value >= MOST} onClick={() => set(value + 1)}>
              <Icon name="i-chevron" />
            </button>
            <button type="button" tabIndex={-1} disabled={off || value <= 0} onClick={() => set(value - 1)}>
              <Icon name="i-chevron" />
            </button>
          </span>
        </span>
      </div>
    </Field>
  );
}
