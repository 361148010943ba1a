import { moveClip } from '../../../../shared/edits/move-items.ts';
import type { Item } from '../../../../shared/project/document.ts';
import type { Gesture, Press } from './press.ts';
import { wantedStart } from './snap-block.ts';

/** Moves an item along its row, to the free place nearest to where it is held. */
export function moveAlong(press: Press, item: Item): Gesture {
  const wanted = wantedStart(press, item);
  return ({ seconds }) => {
    const moved = moveClip(press.project, item.id, wanted(seconds));
    return { shown: moved, result: moved, held: { ids: [item.id], dx: 0, dy: 0 } };
  };
}
