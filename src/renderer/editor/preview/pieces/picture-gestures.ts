import { centreReach } from '../../../../shared/edits/centre-reach.ts';
import { updateClip } from '../../../../shared/edits/update-items.ts';
import type { Clip } from '../../../../shared/project/clip.ts';
import type { Project } from '../../../../shared/project/document.ts';
import type { PictureSpace } from '../../geometry/picture-space.ts';
import { type Guides, NO_GUIDES, snapMove, snapScale, snapTolerance } from '../../geometry/snapping.ts';
import type { Shaped } from '../gesture.ts';

/** The clip's picture is moved and scaled within its area: all is in percent of that, but for what the pointer does. */
interface Framed extends PictureSpace {
  clip: Clip;
  /** The frame on screen, in pixels. */
  frame: { width: number; height: number };
}

const areaSize = ({ area, frame }: Framed) => ({
  width: (frame.width * area.w) / 100,
  height: (frame.height * area.h) / 100,
});

const inFrame = ({ area }: Framed, { v, h }: Guides): Guides => ({
  v: v === null ? null : area.x + (v * area.w) / 100,
  h: h === null ? null : area.y + (h * area.h) / 100,
});

export function movePicture(project: Project, framed: Framed, dx: number, dy: number): Shaped {
  const { clip, picture } = framed;
  const { width, height } = areaSize(framed);
  const { x, y, guides } = snapMove(
    clip.x + (dx / width) * 100,
    clip.y + (dy / height) * 100,
    { hw: picture.w / 2, hh: picture.h / 2 },
    snapTolerance(width, height),
    centreReach(project, clip),
  );
  return { project: updateClip(project, clip.id, { x, y }), guides: inFrame(framed, guides) };
}

export function scalePicture(project: Project, framed: Framed, scale: number): Shaped {
  const { clip, picture } = framed;
  const { width, height } = areaSize(framed);
  const half = { hw: (picture.w * scale) / 2, hh: (picture.h * scale) / 2 };
  const { factor, guides } = snapScale(clip.x, clip.y, half, snapTolerance(width, height));
  const zoom = clip.zoom * scale * factor;
  const next = updateClip(project, clip.id, { zoom });
  // Past the limits of the zoom, no edge lies on a line.
  const isKept = next.video.some(({ id, zoom: kept }) => id === clip.id && Math.abs(kept - zoom) < 1e-9);
  return { project: next, guides: isKept ? inFrame(framed, guides) : NO_GUIDES };
}

/** Where the middle of the picture is, in pixels from the frame's corner. */
export const pictureCentre = ({ clip, area, frame }: Framed) => ({
  x: (frame.width * (area.x + (clip.x * area.w) / 100)) / 100,
  y: (frame.height * (area.y + (clip.y * area.h) / 100)) / 100,
});
