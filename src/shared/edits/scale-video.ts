import { type Clip, ZOOM_MIN } from '../project/clip.ts';
import { clipRect } from '../project/clip-rect.ts';
import type { Project } from '../project/document.ts';
import { isFootage } from '../project/queries.ts';
import type { ProjectSettings } from '../project/settings.ts';

export type Framing = Pick<Clip, 'zoom' | 'x' | 'y'>;

/**
 * Frames the main track: every picture whole, every picture covering the frame, or, by hand, the videos as
 * given.
 */
export function scaleVideo(project: Project, mode: ProjectSettings['videoScale'], framing?: Framing): Project {
  if (mode === 'manual' && !framing) return project;
  const framed = (clip: Clip): Clip => {
    const fitted = { ...clip, zoom: 1, x: 50, y: 50 };
    if (mode === 'fit') return fitted;
    if (mode === 'fill') {
      const { w, h } = clipRect(project, fitted);
      return { ...fitted, zoom: Math.max(100 / w, 100 / h) };
    }
    if (!framing || !isFootage(project, clip)) return clip;
    return { ...clip, zoom: Math.max(ZOOM_MIN, framing.zoom), x: framing.x, y: framing.y };
  };
  return { ...project, video: project.video.map(framed) };
}
