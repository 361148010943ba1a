import './controls.css';
import type { ReactNode } from 'react';

interface PanelSectionProps {
  title: string;
  /** Quiet words after the title, and what hovering them tells. */
  note?: string;
  tip?: string;
  /** Small buttons at the end of the title's line. */
  actions?: ReactNode;
  children?: ReactNode;
}

/** Controls that belong together, under a heading. In a wide panel they stand in two columns. */
export const PanelSection = ({ title, tip, note, actions, children }: PanelSectionProps) => (
  <section className="sv-panel-section">
    <header>
      <h4>{title}</h4>
      {note && (
        <span className="sv-note" title={tip}>
          {note}
        </span>
      )}
      {actions}
    </header>
    {children}
  </section>
);

/** Two or three fields that share a line. */
export const Fields = ({ children }: { children: ReactNode }) => <div className="sv-control sv-fields">{children}</div>;
