import type { PointerEvent as PressEvent } from 'react';
import type { Project } from '../../../shared/project/document.ts';
import type { Editor } from '../controller/editor.ts';
import { type Guides, NO_GUIDES } from '../geometry/snapping.ts';
import { followPointer } from '../timeline/gestures/follow-pointer.ts';
import type { Engine } from './engine.ts';

/** Where the pointer is, and how far it has come since the press, in pixels. */
export interface Travel {
  dx: number;
  dy: number;
  event: PointerEvent;
}

/** What a gesture makes of the project of its press, and the lines that it sticks to. */
export interface Shaped {
  project: Project;
  guides?: Guides;
}

/** The frame on screen, whatever of it was pressed. */
export const frameOnScreen = (element: Element): DOMRect | undefined =>
  element.closest('.sv-frame')?.getBoundingClientRect();

/**
 * Shows what a gesture makes of the project for as long as the pointer is held, and makes it one step of the history
 * when it lets go. Every move starts from the project of the press. Nothing happens before the pointer has come as far
 * as the slack, in pixels: some systems tell of a move when there was only a press.
 */
export function holdGesture(
  { editor, engine }: { editor: Editor; engine: Engine },
  press: PressEvent<Element & GlobalEventHandlers>,
  shape: (project: Project, travel: Travel) => Shaped,
  slack = 1,
) {
  const { project } = editor.now();
  if (!project) return;
  let result = project;
  let hasMoved = false;
  press.stopPropagation();
  const move = (event: PointerEvent) => {
    const [dx, dy] = [event.clientX - press.clientX, event.clientY - press.clientY];
    hasMoved ||= Math.hypot(dx, dy) >= slack;
    if (!hasMoved) return;
    const shaped = shape(project, { dx, dy, event });
    result = shaped.project;
    engine.guides.emit(shaped.guides ?? NO_GUIDES);
    editor.setDragging(result);
  };
  followPointer(press.currentTarget, press.nativeEvent, move, () => {
    engine.guides.emit(NO_GUIDES);
    editor.setDragging(null);
    if (result !== project) editor.commitGesture(result);
  });
}
