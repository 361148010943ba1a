import { useId } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { Field } from '../rows/field.tsx';

interface TextFieldProps {
  label: string;
  also?: Message;
  placeholder?: string;
  /** Of the characters that can be typed; what came from a link may be longer. */
  max?: number;
  off: boolean;
  value: string;
  onChange: (text: string) => void;
  /** Grows with its text. */
  isLong?: boolean;
}

export function TextField({ label, also, placeholder, max = 300, off, value, onChange, isLong }: TextFieldProps) {
  const Box = isLong ? 'textarea' : 'input';
  const id = useId();
  return (
    <Field find={[label]} also={also} off={off}>
      <div className="sv-overlay-field">
        <label className="sv-label" htmlFor={id}>
          {label}
        </label>
        <Box
          id={id}
          className="sv-field"
          placeholder={placeholder}
          maxLength={max}
          disabled={off}
          value={value}
          onChange={(event) => onChange(event.target.value)}
        />
      </div>
    </Field>
  );
}
