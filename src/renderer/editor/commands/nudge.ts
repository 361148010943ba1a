import { updateOverlay } from '../../../shared/edits/update-items.ts';
import { updateText } from '../../../shared/edits/update-text.ts';
import { findItem } from '../../../shared/project/queries.ts';
import type { Editor } from '../controller/editor.ts';

const NUDGE = /^Ctrl\+(Shift\+)?Arrow(Left|Right|Up|Down)$/;
/** In percent of the frame. */
const STEP = 0.5;
const LONG_STEP = 5;

/** Ctrl with an arrow moves the selected picture or text over the frame. Answers whether the key meant that. */
export function nudge({ now, edit }: Editor, key: string): boolean {
  const [, long, direction] = NUDGE.exec(key) ?? [];
  const { project, selection } = now();
  const found = direction && project ? findItem(project, selection.at(-1) ?? '') : undefined;
  if (found?.lane !== 'overlays' && found?.lane !== 'texts') return false;
  const way = direction === 'Left' || direction === 'Up' ? -1 : 1;
  const axis = direction === 'Left' || direction === 'Right' ? 'x' : 'y';
  const patch = { [axis]: found.item[axis] + way * (long ? LONG_STEP : STEP) };
  const update = found.lane === 'overlays' ? updateOverlay : updateText;
  edit((present) => update(present, found.item.id, patch));
  return true;
}
