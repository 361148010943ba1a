import type { PointerEvent } from 'react';
import type { Project } from '../../../../shared/project/document.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { type Guides, NO_GUIDES, type Pull } from '../../geometry/snapping.ts';
import { useEngine } from '../engine.ts';
import { frameOnScreen, holdGesture, type Travel } from '../gesture.ts';
import { type Box, moveBox, resizeBox, turnedTo } from './box-gestures.ts';
import { type Graphic, withBox } from './graphics-at.ts';

type Press = PointerEvent<HTMLElement>;
type Reshape = (frame: DOMRect, travel: Travel) => { change: Partial<Box>; guides: Guides };

/** What pressing a graphic or one of its handles begins. */
export function useBoxGestures() {
  const editor = useEditor();
  const engine = useEngine();

  function hold(press: Press, graphic: Graphic, reshape: Reshape, byCorner = false) {
    if (press.button !== 0) return;
    const frame = frameOnScreen(press.currentTarget);
    editor.select(graphic.id);
    if (!frame) return;
    const shape = (project: Project, travel: Travel) => {
      const { change, guides } = reshape(frame, travel);
      return { project: withBox(project, graphic, change, byCorner), guides };
    };
    holdGesture({ editor, engine }, press, shape);
  }

  return {
    move: (press: Press, graphic: Graphic) =>
      hold(press, graphic, (frame, { dx, dy }) => moveBox(graphic.box, frame, dx, dy)),
    resize: (press: Press, graphic: Graphic, pulls: readonly [Pull, Pull]) => {
      const isLinked = graphic.kind === 'text' || editor.now().linked;
      const reshape: Reshape = (frame, { dx, dy }) => resizeBox(graphic.box, frame, pulls, isLinked, dx, dy);
      hold(press, graphic, reshape, !pulls.includes(0));
    },
    turn: (press: Press, graphic: Graphic) =>
      hold(press, graphic, (frame, { event }) => {
        const x = event.clientX - frame.left - (graphic.box.x / 100) * frame.width;
        const y = event.clientY - frame.top - (graphic.box.y / 100) * frame.height;
        return { change: { rotation: turnedTo(x, y, event.shiftKey) }, guides: NO_GUIDES };
      }),
  };
}
