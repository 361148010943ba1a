import type { MouseEventHandler } from 'react';
import { Icon } from '../../../widgets/icon.tsx';

interface ToolButtonProps {
  icon: string;
  label: string;
  /** The key that does the same; empty for none. */
  keys?: string;
  isDanger?: boolean;
  isOff?: boolean;
  onClick: MouseEventHandler;
}

/** An icon that says what it does, and by which key, as soon as it is pointed at. */
export function ToolButton({ icon, label, keys = '', isDanger, isOff, onClick }: ToolButtonProps) {
  return (
    <span className="sv-tool">
      <button
        type="button"
        className={isDanger ? 'btn sv-quiet sv-icon sv-small sv-danger' : 'btn sv-quiet sv-icon sv-small'}
        aria-label={withKeys(label, keys)}
        disabled={isOff}
        onClick={onClick}
      >
        <Icon name={icon} />
      </button>
      <ToolTip label={label} keys={keys} />
    </span>
  );
}

export const withKeys = (label: string, keys: string) => (keys ? `${label} (${keys})` : label);

export const ToolTip = ({ label, keys }: { label: string; keys?: string }) => (
  <span className="sv-tip" aria-hidden="true">
    {label}
    {keys && <kbd>{keys}</kbd>}
  </span>
);
