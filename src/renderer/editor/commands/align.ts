import { updateClip, updateOverlay, updateShape } from '../../../shared/edits/update-items.ts';
import { updateText } from '../../../shared/edits/update-text.ts';
import type { Project } from '../../../shared/project/document.ts';
import { findItem } from '../../../shared/project/queries.ts';
import { ASPECT_RATIO } from '../../../shared/project/settings.ts';
import { isUnder } from '../../../shared/project/time.ts';
import { textHeightPercent } from '../../text/layout/measure-text.ts';
import type { Editor } from '../controller/editor.ts';
import { type Alignment, alignedCentre, type HalfExtents, halfExtents } from '../geometry/box-bounds.ts';
import { pictureSpace } from '../geometry/picture-space.ts';

/** Moves the selected clip's picture, or the selected graphic, to an edge or the middle of its frame. */
export function align({ now, edit }: Editor, alignment: Alignment) {
  const { selection, time } = now();
  edit((project) => aligned(project, selection.at(-1) ?? '', alignment, time));
}

const isAcross = (alignment: Alignment) => ['left', 'centre-x', 'right'].includes(alignment);

function aligned(project: Project, id: string, alignment: Alignment, playhead: number): Project {
  const found = findItem(project, id);
  const to = (extents: HalfExtents) => ({ [isAcross(alignment) ? 'x' : 'y']: alignedCentre(alignment, extents) });
  if (found?.lane === 'video') {
    const clip = found.item;
    const { picture } = pictureSpace(project, clip, isUnder(clip, playhead) ? playhead : clip.start);
    return updateClip(project, id, to({ hw: picture.w / 2, hh: picture.h / 2 }));
  }
  const { aspect } = project.settings;
  const frameRatio = ASPECT_RATIO[aspect];
  switch (found?.lane) {
    case 'overlays':
      return updateOverlay(project, id, to(halfExtents(found.item, frameRatio)));
    case 'shapes':
      return updateShape(project, id, to(halfExtents(found.item, frameRatio)));
    case 'texts': {
      const h = textHeightPercent(found.item, aspect);
      return updateText(project, id, to(halfExtents({ ...found.item, h }, frameRatio)));
    }
    default:
      return project;
  }
}
