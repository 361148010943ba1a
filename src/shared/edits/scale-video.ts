import { type Clip, type Framing, ZOOM_MIN } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { isFootage } from '../project/queries.ts';
import type { ProjectSettings } from '../project/settings.ts';
import { camsBeside, pictureSize, withinReach } from './centre-reach.ts';

/** The zoom at which the clip's picture covers the frame, or what the cams beside it leave of that. */
function coveringZoom(project: Project, fitted: Clip): number {
  const { w, h } = pictureSize(project, fitted, camsBeside(project, fitted)[0]);
  return Math.max(100 / w, 100 / h);
}

/**
 * Frames the main track: every picture whole, every picture covering the frame, or, by hand, the videos as
 * given.
 */
export function scaleVideo(project: Project, mode: ProjectSettings['videoScale'], framing?: Framing): Project {
  if (mode === 'manual' && !framing) return project;
  const framed = (clip: Clip): Clip => {
    const whole = fitted(clip);
    if (mode === 'fit') return whole;
    if (mode === 'fill') return { ...whole, zoom: coveringZoom(project, whole) };
    if (!framing || !isFootage(project, clip)) return clip;
    return { ...clip, zoom: Math.max(ZOOM_MIN, framing.zoom), x: framing.x, y: framing.y };
  };
  return { ...project, video: project.video.map(framed) };
}

const fitted = (clip: Clip): Clip => ({ ...clip, zoom: 1, x: 50, y: 50 });

/** What was framed by hand to fill the frame fills what is left of it once cams have come beside the clip. */
export function framedBesideCams(clip: Clip, before: Project, after: Project): Clip {
  const change = coveringZoom(after, fitted(clip)) / coveringZoom(before, fitted(clip));
  // The usual zoom stays: nobody has set it.
  return withinReach(after, { ...clip, zoom: Math.max(Math.min(clip.zoom, 1), clip.zoom * change) });
}
