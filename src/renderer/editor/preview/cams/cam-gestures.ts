import { updateFacecam } from '../../../../shared/facecams/blocks.ts';
import { camPlace, facecamGeometry, freeLayout } from '../../../../shared/facecams/geometry.ts';
import type { Clip } from '../../../../shared/project/clip.ts';
import type { Project } from '../../../../shared/project/document.ts';
import type { CamPlace } from '../../../../shared/project/facecam.ts';
import { type Corner, movedPlace, resizedPlace } from '../../geometry/cam-places.ts';
import type { ShownCams } from '../../geometry/picture-space.ts';
import { type Guides, snapTolerance } from '../../geometry/snapping.ts';
import type { Shaped } from '../gesture.ts';

/** A cam that is pressed is not moved before the pointer has come so far, in pixels. */
export const CAM_SLACK = 3;

interface Moved {
  /** In pixels. */
  dx: number;
  dy: number;
  /** The frame on screen. */
  frame: { width: number; height: number };
}

const inPercent = ({ dx, dy, frame }: Moved) =>
  [(dx / frame.width) * 100, (dy / frame.height) * 100, snapTolerance(frame.width, frame.height)] as const;

/** Puts one cam somewhere, with every other one where it shows now. A suggestion is taken up by that. */
function placed(project: Project, { block, sourceAspect }: ShownCams, index: number, place: CamPlace): Project {
  const { layout, cams } = freeLayout(project.settings.aspect, block, sourceAspect);
  const moved = cams.map((cam, at) => (at === index ? { ...cam, place } : cam));
  return updateFacecam(project, block.id, { layout, cams: moved, suggested: false });
}

const shaped = (project: Project, cams: ShownCams, index: number, to: { place: CamPlace; guides: Guides }): Shaped => ({
  project: placed(project, cams, index, to.place),
  guides: to.guides,
});

/** The cam leaves the band for this, if it stood there. */
export function moveCam(project: Project, clip: Clip, cams: ShownCams, index: number, moved: Moved): Shaped {
  const { aspect } = project.settings;
  const { block, sourceAspect } = cams;
  const free = { ...block, ...freeLayout(aspect, block, sourceAspect) };
  const rect = facecamGeometry(aspect, free, clip, sourceAspect).cells[index]?.rect;
  if (!rect) return { project };
  const start = camPlace(aspect, block, index, sourceAspect);
  return shaped(project, cams, index, movedPlace(start, rect, ...inPercent(moved)));
}

export function resizeCam(project: Project, cams: ShownCams, index: number, corner: Corner, moved: Moved): Shaped {
  const rect = cams.cells[index]?.rect;
  return rect ? shaped(project, cams, index, resizedPlace(rect, corner, ...inPercent(moved))) : { project };
}
