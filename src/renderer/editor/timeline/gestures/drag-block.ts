import { pinRows } from '../../../../shared/edits/pin-rows.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { matchTemplateLook } from '../../../../shared/templates/follow-facecams.ts';
import { newId } from '../../../frame/new-id.ts';
import type { Editor } from '../../controller/editor.ts';
import { type LanesView, NAMES_PX } from '../layout/lanes-view.ts';
import { followPointer, scrollNearEdge } from './follow-pointer.ts';
import type { Gesture, GestureStep, Held, Press } from './press.ts';

const START_PX = 2;
const EDGE_PX = 52;
const edgeSpeed = (depth: number) => Math.max(4, depth * 0.22);

interface BlockDrag {
  gesture: (press: Press) => Gesture;
  /** Gaps on the main track stay open until the pointer lets go. */
  keepGaps: boolean;
  /** Travel down or up alone begins the drag too. */
  leavesRow: boolean;
  cursor: 'ew-resize' | 'grabbing';
  /** Tells the timeline how to draw what is held, with the project of the press for as long as the drag lasts. */
  onDrag: (drag: { pressed: Project; held?: Held | undefined } | null) => void;
  /** The pointer was let go where it was pressed. */
  onClick?: () => void;
  onRefused?: () => void;
  /** Letting go has made an edit. */
  onDone?: (result: Project) => void;
}

/** Shows what a gesture makes of the project while the pointer is held, and at its end makes one edit of it. */
export function dragBlock(editor: Editor, view: LanesView, lanes: HTMLElement, event: PointerEvent, drag: BlockDrag) {
  const { project, zoom, time: playhead, snapOn, magnet } = editor.now();
  const scroller = view.scroller.current;
  if (!project || !scroller) return;
  const press: Press = { project: pinRows(project), zoom, playhead, snapOn, magnet };
  const scrolled = { left: scroller.scrollLeft, top: scroller.scrollTop };
  let gesture: Gesture | undefined;
  let last: GestureStep | undefined;

  const move = (at: PointerEvent) => {
    const travelled = Math.max(
      Math.abs(at.clientX - event.clientX),
      drag.leavesRow ? Math.abs(at.clientY - event.clientY) : 0,
    );
    if (!gesture && travelled < START_PX) return false;
    gesture ??= drag.gesture(press);
    lanes.style.cursor = drag.cursor;
    const scrolls = scrollNearEdge(scroller, at, NAMES_PX, EDGE_PX, edgeSpeed);
    const step = gesture({
      seconds: (at.clientX - event.clientX + scroller.scrollLeft - scrolled.left) / zoom,
      down: at.clientY - event.clientY + scroller.scrollTop - scrolled.top,
      y: at.clientY - lanes.getBoundingClientRect().top,
    });
    if (step.shown !== last?.shown) editor.setDragging(preview(editor, step.shown, drag.keepGaps));
    last = step;
    // What was undone under the pointer is not held any more.
    const isUndone = editor.now().dragging === null;
    drag.onDrag(isUndone ? null : { pressed: project, held: step.held });
    return scrolls && !isUndone;
  };

  followPointer(lanes, event, move, (released) => {
    lanes.style.cursor = '';
    editor.setDragging(null);
    drag.onDrag(null);
    if (!released) return;
    if (!last) drag.onClick?.();
    else if (last.refused) drag.onRefused?.();
    else if (last.result !== press.project) {
      editor.commitGesture(last.result);
      drag.onDone?.(last.result);
    }
  });
}

const preview = (editor: Editor, project: Project, keepGaps: boolean) =>
  keepGaps ? matchTemplateLook(project, editor.now().templates, newId) : editor.tidy(project);
