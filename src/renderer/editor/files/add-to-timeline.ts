import { addAudio, addOverlay } from '../../../shared/edits/add-items.ts';
import { appendClip } from '../../../shared/edits/append-clip.ts';
import { dropMedia } from '../../../shared/edits/drop-media.ts';
import type { Lane } from '../../../shared/project/document.ts';
import { laneOf } from '../../../shared/project/queries.ts';
import { newId } from '../../frame/new-id.ts';
import type { Editor } from '../controller/editor.ts';

/** Selects a new item, unless it is a clip of the main track: there the selection stays. */
function selectPlaced({ now, select }: Editor, id: string) {
  const { project } = now();
  if (project && ![undefined, 'video'].includes(laneOf(project, id))) select(id);
}

/** A picture goes on a layer at the playhead, a sound beneath it, a video to the end. */
export function addToTimeline(editor: Editor, mediaId: string) {
  const { project, time } = editor.now();
  const kind = project?.media.find(({ id }) => id === mediaId)?.kind;
  const id = newId();
  editor.edit((present) => {
    if (kind === 'image') return addOverlay(present, mediaId, time, () => id);
    if (kind === 'audio') return addAudio(present, mediaId, time, () => id);
    return appendClip(present, mediaId, () => id);
  });
  selectPlaced(editor, id);
}

/** Puts a file of the media panel where it was dropped on the timeline. */
export function dropOnTimeline(editor: Editor, mediaId: string, time: number, lane: Lane) {
  const id = newId();
  editor.setDragging(null);
  editor.edit((project) => dropMedia(project, mediaId, time, lane, () => id, editor.now().magnet));
  selectPlaced(editor, id);
}

/** The id of an item that is only shown where it would be dropped. */
export const DROPPED = 'dropped';

/** Shows what dropping a file there would do. */
export function showDrop({ now, setDragging, tidy }: Editor, mediaId: string, time: number, lane: Lane) {
  const present = now().history?.present;
  if (present) setDragging(tidy(dropMedia(present, mediaId, time, lane, () => DROPPED, now().magnet)));
}
