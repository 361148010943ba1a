import type { Clip } from '../../../../shared/project/clip.ts';
import { sortedClips } from '../../../../shared/project/queries.ts';
import type { Span } from '../../../../shared/project/time.ts';
import { insertOnMain } from '../../edits/arrange.ts';
import type { Gesture, Press } from './press.ts';

/**
 * Moves a clip to another place in the order of the main track. It hangs on the pointer, while the others make room
 * for it. The pointer's time is the one under the pointer as it was pressed.
 */
export function reorder(press: Press, clip: Clip, pointerTime: number): Gesture {
  const clips = sortedClips(press.project);
  const others = clips.filter((other) => other !== clip);
  let slot = clips.indexOf(clip);
  let arranged = insertOnMain(press.project, clip.id, slot);
  return ({ seconds }) => {
    const next = nextSlot(others, clip.duration, slot, pointerTime + seconds);
    if (next !== slot) arranged = insertOnMain(press.project, clip.id, next);
    slot = next;
    const place = arranged.video.find(({ id }) => id === clip.id) ?? clip;
    const dx = (clip.start + seconds - place.start) * press.zoom;
    return { shown: arranged, result: arranged, held: { id: clip.id, dx, dy: 0 } };
  };
}

/** A clip passes a neighbour when the pointer has passed the middle of it. The search goes on from the last place. */
export function nextSlot(others: readonly Span[], duration: number, from: number, time: number): number {
  let slot = from;
  let start = others.slice(0, slot).reduce((sum, other) => sum + other.duration, 0);
  for (let step = 0; step <= others.length; step++) {
    const next = others[slot];
    const previous = others[slot - 1];
    if (next && time > start + duration + next.duration / 2) {
      start += next.duration;
      slot += 1;
    } else if (previous && time < start - previous.duration / 2) {
      start -= previous.duration;
      slot -= 1;
    } else {
      break;
    }
  }
  return slot;
}
