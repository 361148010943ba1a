import './rows.css';
import type { Message } from '../../../shared/words/message.ts';
import { useOtherNames, useSearchHit } from '../search/settings-search.ts';
import { hitClass } from './hit-class.ts';

interface ToggleRowProps {
  label: string;
  detail?: string;
  also?: Message;
  /** It changes nothing as the other settings stand. */
  off?: boolean;
  on: boolean;
  onChange: (on: boolean) => void;
}

/** A setting to switch on and off: a press anywhere on it does. */
export function ToggleRow({ label, detail = '', also, off, on, onChange }: ToggleRowProps) {
  const hit = useSearchHit(label, detail, useOtherNames(also));
  if (!hit) return null;
  return (
    <label className={hitClass(off ? 'sv-setting sv-off' : 'sv-setting', hit)}>
      <span>
        <b>{label}</b>
        {detail && <span className="sv-note">{detail}</span>}
      </span>
      <button
        type="button"
        role="switch"
        aria-checked={on}
        aria-label={label}
        className="toggle"
        disabled={off}
        onClick={() => onChange(!on)}
      />
    </label>
  );
}
