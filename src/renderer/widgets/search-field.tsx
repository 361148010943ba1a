import './search-field.css';
import type { ComponentProps } from 'react';
import { Icon } from './icon.tsx';

interface SearchFieldProps extends Omit<ComponentProps<'input'>, 'onChange'> {
  /** Its name, and what it says while it is empty unless it has a placeholder. */
  label: string;
  value: string;
  onChange: (text: string) => void;
}

/** A text box that finds things, with the platform's own button to empty it. */
export const SearchField = ({ label, onChange, ...input }: SearchFieldProps) => (
  <span className="sv-search">
    <Icon name="i-search" />
    <input
      placeholder={label}
      {...input}
      type="search"
      className="sv-field"
      aria-label={label}
      spellCheck={false}
      onChange={(event) => onChange(event.target.value)}
    />
  </span>
);
