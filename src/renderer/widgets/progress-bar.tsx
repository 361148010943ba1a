import type { CSSProperties } from 'react';

interface ProgressBarProps {
  name: string;
  percent: number;
}

export const ProgressBar = ({ name, percent }: ProgressBarProps) => (
  <div
    className="sv-bar"
    role="progressbar"
    aria-label={name}
    aria-valuenow={Math.round(percent)}
    style={{ '--done': `${percent}%` } as CSSProperties}
  />
);
