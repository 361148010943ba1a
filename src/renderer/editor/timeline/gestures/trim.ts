import { type Edge, trimClip } from '../../../../shared/edits/trim.ts';
import type { Item } from '../../../../shared/project/document.ts';
import { clipEnd } from '../../../../shared/project/time.ts';
import type { Gesture, Press } from './press.ts';
import { snapper } from './snap-block.ts';

/** Moves one edge of an item. With the magnet on, a clip of the main track makes the room that it needs. */
export function trimBlock(press: Press, item: Item, edge: Edge): Gesture {
  const stick = snapper(press, item.id);
  const from = edge === 'start' ? item.start : clipEnd(item);
  const ripple = press.magnet && press.project.video.some(({ id }) => id === item.id);
  return ({ seconds }) => {
    const trimmed = trimClip(press.project, item.id, edge, stick(from + seconds), ripple);
    return { shown: trimmed, result: trimmed };
  };
}
