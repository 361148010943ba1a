/*
 * Turns presses on a graphic into drags that move, resize or rotate it. All three go through
 * `hold`, which selects the graphic and gives `holdGesture` a function from project and travel to
 * a changed project and its guides.
 */
import type { PointerEvent } from 'react';
import type { Project } from '../../../shared/project/document.ts';
import { updateOverlay } from '../../../shared/timeline/update-items.ts';
import { useEditor } from '../../workspace/controller/editor-context.ts';
import { useEngine } from '../engine.ts';
import { frameOnScreen, holdGesture, type Travel } from '../frame/gesture.ts';
import { type Guides, NO_GUIDES, type Pull } from '../geometry/snapping.ts';
import { type Box, moveBox, resizeBox, turnedTo } from './box-gestures.ts';

type Graphic = Box & { id: string };
type Press = PointerEvent<HTMLElement>;
type Reshape = (frame: DOMRect, travel: Travel) => { change: Partial<Box>; guides: Guides };

/** What pressing a graphic or one of its handles begins. */
export function useBoxGestures() {
  const editor = useEditor();
  const engine = useEngine();

  function hold(press: Press, { id }: Graphic, reshape: Reshape) {
    if (press.button !== 0) return;
    // Measured once at the press and used for the whole drag. The graphic is selected even when no
    // frame is found.
    const frame = frameOnScreen(press.currentTarget);
    editor.select(id);
    if (!frame) return;
    const shape = (project: Project, travel: Travel) => {
      const { change, guides } = reshape(frame, travel);
      return { project: updateOverlay(project, id, change), guides };
    };
    holdGesture({ editor, engine }, press, shape);
  }

  return {
    move: (press: Press, box: Graphic) => hold(press, box, (frame, { dx, dy }) => moveBox(box, frame, dx, dy)),
    resize: (press: Press, box: Graphic, pulls: readonly [Pull, Pull]) => {
      // Read at the press, so a later change of it does not affect a drag under way.
      const { linked } = editor.now();
      hold(press, box, (frame, { dx, dy }) => resizeBox(box, frame, pulls, linked, dx, dy));
    },
    turn: (press: Press, box: Graphic) =>
      hold(press, box, (frame, { event }) => {
        // The pointer as seen from the box's centre: with a frame 400 wide at left 100 and x 50, a
        // pointer at 350 gives 50.
        const x = event.clientX - frame.left - (box.x / 100) * frame.width;
        const y = event.clientY - frame.top - (box.y / 100) * frame.height;
        return { change: { rotation: turnedTo(x, y, event.shiftKey) }, guides: NO_GUIDES };
      }),
  };
}
