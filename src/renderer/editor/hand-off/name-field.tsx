import { withoutEmoji } from '../../../shared/accounts/without-emoji.ts';
import { RENDER_ENDING } from '../../../shared/queue/output-name.ts';

interface NameFieldProps {
  name: string;
  label: string;
  /** The keyboard starts here. */
  isFirst: boolean;
  onChange: (name: string) => void;
}

/** A file's name, without the ending that every render has. */
export const NameField = ({ name, label, isFirst, onChange }: NameFieldProps) => (
  <span className="sv-file-name">
    <input
      className="sv-field"
      aria-label={label}
      value={name}
      spellCheck={false}
      autoComplete="off"
      data-autofocus={isFirst || undefined}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => onChange(withoutEmoji(target.value))}
    />
    <span aria-hidden>{RENDER_ENDING}</span>
  </span>
);
