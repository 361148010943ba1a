import type { Project } from '../../../../shared/project/document.ts';
import type { Held } from '../gestures/press.ts';
import type { PlacedRow } from '../layout/rows.ts';

interface LandingMarksProps {
  project: Project;
  rows: readonly PlacedRow[];
  zoom: number;
  held: Held | undefined;
}

/** Where clips will land that hang on the pointer, or that a new layer will be made for the held block. */
export function LandingMarks({ project, rows, zoom, held }: LandingMarksProps) {
  if (held?.target === null) {
    const top = Math.min(...rows.filter(({ kind }) => kind === 'visual' || kind === 'video').map((row) => row.top));
    return <div className="sv-new-layer" style={{ top }} />;
  }
  const row = rows.find(({ kind }) => kind === 'video');
  if (!row || !held?.dx || held.target) return null;
  const clips = project.video.filter(({ id }) => held.ids.includes(id));
  return clips.map(({ id, start, duration }) => (
    <div
      key={id}
      className="sv-landing"
      style={{ top: row.top, height: row.height, left: start * zoom, width: duration * zoom }}
    />
  ));
}
