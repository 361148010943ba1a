import { clamp } from '../clamp.ts';
import { facecamGeometry } from '../facecams/geometry.ts';
import type { Clip } from '../project/clip.ts';
import { clipRect } from '../project/clip-rect.ts';
import type { Project } from '../project/document.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import { sourceAspect } from '../project/media.ts';
import { isFootage } from '../project/queries.ts';
import { clipEnd, EPS, overlaps } from '../project/time.ts';

type Range = [least: number, most: number];

/** The facecam blocks that take a part of the frame from a clip's picture. */
export const camsBeside = (project: Project, clip: Clip): FacecamBlock[] =>
  isFootage(project, clip)
    ? project.facecams.filter((block) => !block.suggested && block.cams.length > 0 && overlaps(block, clip))
    : [];

/** How large the clip's picture is, in percent of the frame, or of what the cams beside it leave of that. */
export function pictureSize(project: Project, clip: Clip, cams?: FacecamBlock): { w: number; h: number } {
  if (!cams) return clipRect(project, clip);
  const media = project.media.find(({ id }) => id === clip.mediaId);
  const { area, picture } = facecamGeometry(project.settings.aspect, cams, clip, sourceAspect(media));
  return { w: (100 * picture.w) / area.w, h: (100 * picture.h) / area.h };
}

/** Where a picture's centre may be: in the frame, and beyond its edges for as long as the picture covers it. */
export function centreReach(project: Project, clip: Clip): { x: Range; y: Range } {
  const blocks = camsBeside(project, clip);
  const isWhole = blocks.some(({ start, duration }) => {
    return start <= clip.start + EPS && start + duration >= clipEnd(clip) - EPS;
  });
  const sizes = (isWhole ? blocks : [undefined, ...blocks]).map((block) => pictureSize(project, clip, block));
  const reach = (size: number): Range => [Math.min(0, 100 - size / 2), Math.max(100, size / 2)];
  return { x: reach(Math.min(...sizes.map(({ w }) => w))), y: reach(Math.min(...sizes.map(({ h }) => h))) };
}

export function withinReach(project: Project, clip: Clip): Clip {
  const { x, y } = centreReach(project, clip);
  return { ...clip, x: clamp(clip.x, ...x), y: clamp(clip.y, ...y) };
}
