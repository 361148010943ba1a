import type { Project } from '../../../shared/project/document.ts';
import type { Held } from './gestures/press.ts';
import type { PlacedRow } from './layout/rows.ts';

interface LandingMarksProps {
  project: Project;
  rows: readonly PlacedRow[];
  zoom: number;
  held: Held | undefined;
}

/** Where a clip will land that hangs on the pointer, or that a new layer will be made for the held block. */
export function LandingMarks({ project, rows, zoom, held }: LandingMarksProps) {
  if (held?.target === null) {
    const top = Math.min(...rows.filter(({ kind }) => kind === 'visual' || kind === 'video').map((row) => row.top));
    return <div className="sv-new-layer" style={{ top }} />;
  }
  const clip = held?.dx && !held.target ? project.video.find(({ id }) => id === held.id) : undefined;
  const row = clip && rows.find(({ kind }) => kind === 'video');
  if (!clip || !row) return null;
  const { start, duration } = clip;
  return (
    <div
      className="sv-landing"
      style={{ top: row.top, height: row.height, left: start * zoom, width: duration * zoom }}
    />
  );
}
