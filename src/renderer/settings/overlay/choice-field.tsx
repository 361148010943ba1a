import type { Message } from '../../../shared/words/message.ts';
import { Field } from '../rows/field.tsx';

interface ChoiceFieldProps<Value> {
  label: string;
  also?: Message;
  value: Value;
  options: readonly { value: Value; label: string }[];
  onChange: (value: Value) => void;
}

/** One of two. */
export function ChoiceField<Value extends string>({ label, also, value, options, onChange }: ChoiceFieldProps<Value>) {
  return (
    <Field find={[label, ...options.map((option) => option.label)]} also={also}>
      <fieldset className="sv-overlay-field" aria-label={label}>
        <span className="sv-label">{label}</span>
        <span className="seg">
          {options.map((option) => (
            <button
              key={option.value}
              type="button"
              className={option.value === value ? 'on' : undefined}
              aria-pressed={option.value === value}
              onClick={() => onChange(option.value)}
            >
              {option.label}
            </button>
          ))}
        </span>
      </fieldset>
    </Field>
  );
}
