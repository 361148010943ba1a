import { facecamAt } from '../../../shared/facecams/blocks.ts';
import { type FacecamGeometry, facecamGeometry, type Rect } from '../../../shared/facecams/geometry.ts';
import type { Clip } from '../../../shared/project/clip.ts';
import { clipRect } from '../../../shared/project/clip-rect.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { FacecamBlock } from '../../../shared/project/facecam.ts';
import { sourceAspect } from '../../../shared/project/media.ts';

/** The whole frame. */
export const WHOLE: Rect = { x: 0, y: 0, w: 100, h: 100 };

/** A main-track clip's picture stands in the part of the frame that a facecam layout leaves to it. */
export interface PictureSpace {
  /** In percent of the frame. */
  area: Rect;
  /** In percent of the area. */
  picture: Rect;
}

/** The cams that show beside a main-track clip. */
export interface ShownCams extends FacecamGeometry {
  block: FacecamBlock;
  /** Width over height of the picture that they are cut from. */
  sourceAspect: number;
}

/** A suggested facecam counts only while it is the one that is previewed. */
export function camsAt(project: Project, clip: Clip, time: number, previewedId?: string): ShownCams | undefined {
  const media = project.media.find(({ id }) => id === clip.mediaId);
  const block = media?.kind === 'video' ? facecamAt(project, time, previewedId) : undefined;
  if (!media || !block || block.cams.length === 0) return undefined;
  const aspect = sourceAspect(media);
  return { block, sourceAspect: aspect, ...facecamGeometry(project.settings.aspect, block, clip, aspect) };
}

export function pictureSpace(project: Project, clip: Clip, time: number, previewedId?: string): PictureSpace {
  const cams = camsAt(project, clip, time, previewedId);
  if (cams) return { area: cams.area, picture: pictureInArea(cams.picture, cams.area) };
  const { x, y, w, h } = clipRect(project, clip);
  return { area: WHOLE, picture: { x: x - w / 2, y: y - h / 2, w, h } };
}

/** From percent of the frame to percent of an area of it. */
function pictureInArea(picture: Rect, area: Rect): Rect {
  return {
    x: ((picture.x - area.x) / area.w) * 100,
    y: ((picture.y - area.y) / area.h) * 100,
    w: (picture.w / area.w) * 100,
    h: (picture.h / area.h) * 100,
  };
}

/** The zooms at which the clip's picture just fits into its area, and at which it just covers it. */
export function framingZooms(project: Project, clip: Clip, time: number): { fit: number; fill: number } {
  const { w, h } = pictureSpace(project, { ...clip, zoom: 1, x: 50, y: 50 }, time).picture;
  if (!(w > 0 && h > 0)) return { fit: 1, fill: 1 };
  return { fit: Math.min(100 / w, 100 / h), fill: Math.max(100 / w, 100 / h) };
}

/** The part of the picture that its area shows, in percent of the frame. */
export function visiblePart({ picture, area }: PictureSpace): Rect {
  const left = Math.max(0, picture.x);
  const top = Math.max(0, picture.y);
  const right = Math.min(100, picture.x + picture.w);
  const bottom = Math.min(100, picture.y + picture.h);
  return {
    x: area.x + (area.w * left) / 100,
    y: area.y + (area.h * top) / 100,
    w: (area.w * Math.max(0, right - left)) / 100,
    h: (area.h * Math.max(0, bottom - top)) / 100,
  };
}
