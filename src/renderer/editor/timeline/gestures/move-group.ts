import { moveItems } from '../../../../shared/edits/move-items.ts';
import type { Item } from '../../../../shared/project/document.ts';
import { EPS } from '../../../../shared/project/time.ts';
import type { Gesture, Press } from './press.ts';
import { wantedStart } from './snap-block.ts';

/** Moves everything that is selected by one step. Where that does not fit, the group stays at the last place that did. */
export function moveGroup(press: Press, pressed: Item, ids: readonly string[]): Gesture {
  const wanted = wantedStart(press, pressed);
  let last = press.project;
  return ({ seconds }) => {
    const step = wanted(seconds) - pressed.start;
    if (Math.abs(step) < EPS) {
      last = press.project;
    } else {
      const moved = moveItems(press.project, ids, step, press.magnet);
      if (moved !== press.project) last = moved;
    }
    return { shown: last, result: last, held: { ids, dx: 0, dy: 0 } };
  };
}
