/*
 * Aligns an item by working out a new centre for it on one axis. The command takes the selection
 * and the playhead from the editor and hands the change over as an edit; the function behind it
 * finds the item's lane, measures half its width and height, and writes the new x or y.
 */
import type { Project } from '../../../shared/project/document.ts';
import { findItem } from '../../../shared/project/queries.ts';
import { ASPECT_RATIO } from '../../../shared/project/settings.ts';
import { isUnder } from '../../../shared/project/time.ts';
import { updateClip, updateOverlay, updateShape } from '../../../shared/timeline/update-items.ts';
import { type Alignment, alignedCentre, type HalfExtents, halfExtents } from '../../preview/geometry/box-bounds.ts';
import { pictureSpace } from '../../preview/geometry/picture-space.ts';
import type { Editor } from '../controller/editor.ts';

/** Moves the selected clip's picture, or the selected picture or shape, to an edge or the middle of its frame. */
export function align({ now, edit }: Editor, alignment: Alignment) {
  // Of several selected items only the last one moves.
  const { selection, time } = now();
  edit((project) => aligned(project, selection.at(-1) ?? '', alignment, time));
}

const isAcross = (alignment: Alignment) => ['left', 'centre-x', 'right'].includes(alignment);

function aligned(project: Project, id: string, alignment: Alignment, playhead: number): Project {
  const found = findItem(project, id);
  // Gives one coordinate only: 'left' makes an x, and an alignment that isn't across makes a y.
  const to = (extents: HalfExtents) => ({ [isAcross(alignment) ? 'x' : 'y']: alignedCentre(alignment, extents) });
  if (found?.lane === 'video') {
    const clip = found.item;
    // The picture is measured at a moment of the clip itself: at the playhead while that is over
    // the clip, else at its start.
    const { picture } = pictureSpace(project, clip, isUnder(clip, playhead) ? playhead : clip.start);
    return updateClip(project, id, to({ hw: picture.w / 2, hh: picture.h / 2 }));
  }
  // An item that isn't found, or is in another lane, leaves the project as it was.
  if (found?.lane !== 'overlays' && found?.lane !== 'shapes') return project;
  const update = found.lane === 'overlays' ? updateOverlay : updateShape;
  return update(project, id, to(halfExtents(found.item, ASPECT_RATIO[project.settings.aspect])));
}
