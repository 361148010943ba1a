import { updateSettings } from '../../../../shared/edits/update-settings.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { snapAxis, snapTolerance } from '../../geometry/snapping.ts';
import type { Shaped } from '../gesture.ts';

/**
 * Moves all captions, whose place is a setting of the project, by pixels of the frame. They hold on to lines with the
 * top, middle and bottom of what is shown, which is so high in percent of the frame.
 */
export function moveCaptions(
  project: Project,
  frame: { width: number; height: number },
  height: number,
  dx: number,
  dy: number,
): Shaped {
  const { captionX, captionY, captionCentred } = project.settings;
  const tolerance = snapTolerance(frame.width, frame.height);
  const half = height / 2;
  const down = snapAxis(captionY + (dy / frame.height) * 100 - half, half, tolerance.y);
  const x = captionCentred ? 50 : captionX + (dx / frame.width) * 100;
  const isMiddle = Math.abs(x - 50) < tolerance.x;
  return {
    project: updateSettings(project, { captionX: isMiddle ? 50 : x, captionY: down.value + half }),
    guides: { v: isMiddle && !captionCentred ? 50 : null, h: down.line },
  };
}
