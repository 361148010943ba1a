import type { Project } from '../../../../shared/project/document.ts';
import type { Pose } from '../../../../shared/project/transition-pose.ts';
import { edgeWindows } from '../../../../shared/project/transition-windows.ts';
import { poseAt } from '../playback/staging.ts';

/** How the whole frame comes out of black at the start of the edit, and goes into black at its end. */
interface EdgeLook {
  content: Pose;
  /** Black that comes in over the content. What goes out at the start is the frame's own. */
  black?: Pose;
  white: number;
}

export function edgeLook(project: Project, time: number): EdgeLook | undefined {
  const window = edgeWindows(project).find(({ from, to }) => from <= time && time < to);
  if (!window) return undefined;
  const { a, b, white } = poseAt(window, time);
  return window.kind === 'opening' ? { content: b, white } : { content: a, black: b, white };
}
