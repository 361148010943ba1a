import { type ReactNode, useId } from 'react';

interface SwitchRowProps {
  label: string;
  hint?: string;
  /** Stands beside the label. */
  help?: ReactNode;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  /** What there is to set while it is on. */
  children?: ReactNode;
}

/** Something to switch on and off: a press on its words does, too. */
export function SwitchRow({ label, hint, help, isOn, onChange, children }: SwitchRowProps) {
  const id = useId();
  const row = (
    <div className="sv-control sv-switch-row">
      <label htmlFor={id}>
        {label}
        {hint && <small>{hint}</small>}
      </label>
      {help}
      <button
        id={id}
        type="button"
        role="switch"
        aria-checked={isOn}
        aria-label={label}
        className="toggle"
        onClick={() => onChange(!isOn)}
      />
    </div>
  );
  if (!children) return row;
  return (
    <div className="sv-control sv-switch-group">
      {row}
      {isOn && <div>{children}</div>}
    </div>
  );
}
