import type { DrawnImage } from '../../bridge/channels/editing.ts';
import type { Project } from '../../shared/project/document.ts';

/** Draws the texts, shapes and captions of a project for its render. Without a way to draw, only captions can go. */
export async function drawnImages({ texts, shapes }: Project): Promise<DrawnImage[]> {
  if (texts.length + shapes.length > 0) throw new Error('texts and shapes cannot be rendered yet');
  return [];
}

const NEAR_SECONDS = 0.5;

/** The same for a still picture: only what shows around that time. */
export function stillImages(project: Project, seconds: number): Promise<DrawnImage[]> {
  const isNear = ({ start, duration }: { start: number; duration: number }) =>
    start <= seconds + NEAR_SECONDS && start + duration >= seconds - NEAR_SECONDS;
  const { texts, shapes, captions } = project;
  return drawnImages({
    ...project,
    texts: texts.filter(isNear),
    shapes: shapes.filter(isNear),
    captions: captions.filter(isNear),
  });
}
