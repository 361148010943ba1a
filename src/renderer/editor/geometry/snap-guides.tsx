import './snap-guides.css';
import type { Guides } from './snapping.ts';

/** The lines that a gesture sticks to, across the whole frame. */
export function SnapGuides({ guides: { v, h } }: { guides: Guides }) {
  if (v === null && h === null) return null;
  return (
    <div className="sv-snap-guides" aria-hidden="true">
      {v !== null && <i className="sv-upright" style={{ left: `${v}%` }} />}
      {h !== null && <i className="sv-level" style={{ top: `${h}%` }} />}
    </div>
  );
}
