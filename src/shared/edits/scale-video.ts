import { facecamGeometry } from '../facecams/geometry.ts';
import { type Clip, ZOOM_MIN } from '../project/clip.ts';
import { clipRect } from '../project/clip-rect.ts';
import type { Project } from '../project/document.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import { sourceAspect } from '../project/media.ts';
import { isFootage } from '../project/queries.ts';
import type { ProjectSettings } from '../project/settings.ts';
import { overlaps } from '../project/time.ts';

/** The zoom at which the clip's picture covers the frame, or what the cams beside it leave of that. */
function coveringZoom(project: Project, fitted: Clip): number {
  const cams =
    isFootage(project, fitted) && project.facecams.find((block) => isShown(block) && overlaps(block, fitted));
  if (cams) {
    const media = project.media.find(({ id }) => id === fitted.mediaId);
    const { area, picture } = facecamGeometry(project.settings.aspect, cams, fitted, sourceAspect(media));
    return Math.max(area.w / picture.w, area.h / picture.h);
  }
  const { w, h } = clipRect(project, fitted);
  return Math.max(100 / w, 100 / h);
}

const isShown = ({ suggested, cams }: FacecamBlock) => !suggested && cams.length > 0;

export type Framing = Pick<Clip, 'zoom' | 'x' | 'y'>;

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
  return { ...clip, zoom: Math.max(Math.min(clip.zoom, 1), clip.zoom * change) };
}
