import { arrangeMainTrack, insertOnMain } from '../../../../shared/edits/arrange.ts';
import { moveItems } from '../../../../shared/edits/move-items.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { sortedClips } from '../../../../shared/project/queries.ts';
import type { Span } from '../../../../shared/project/time.ts';
import type { Gesture, Press } from './press.ts';

/**
 * Moves clips to another place in the order of the main track. They hang on the pointer, while the others make room
 * for them. The pointer's time is the one under the pointer as it was pressed.
 */
export function reorder(
  { project, zoom }: Press,
  ids: readonly string[],
  pressed: string,
  pointerTime: number,
): Gesture {
  const clips = sortedClips(project);
  const moving = clips.filter(({ id }) => ids.includes(id));
  const others = clips.filter((clip) => !moving.includes(clip));
  const lead = moving.find(({ id }) => id === pressed) ?? moving[0];
  // The pointer is on the clip that was pressed: those around it need not pass anything.
  const ahead = moving.slice(0, lead && moving.indexOf(lead)).reduce((sum, clip) => sum + clip.duration, 0);
  const along = ids.filter((id) => !goesWithFootage(project, id));
  const shiftIn = (arranged: Project) =>
    (arranged.video.find(({ id }) => id === lead?.id)?.start ?? 0) - (lead?.start ?? 0);

  const first = others.filter((other) => lead && other.start < lead.start).length;
  let slot = first;
  let arranged = arrangeMainTrack(project, clips);
  return ({ seconds }) => {
    const next = nextSlot(others, lead?.duration ?? 0, slot, pointerTime - ahead + seconds);
    if (next !== slot) {
      arranged = next === first ? arrangeMainTrack(project, clips) : insertOnMain(project, ids, next);
      const shift = shiftIn(arranged);
      // What is selected besides keeps its place over the clips, where there is room for it.
      if (along.length > 0 && shift !== 0) arranged = moveItems(arranged, along, shift);
    }
    slot = next;
    const dx = (seconds - shiftIn(arranged)) * zoom;
    return { shown: arranged, result: arranged, held: { ids, dx, dy: 0 } };
  };
}

/** Clips are put in order, and what is cut or heard of them goes where they go. */
function goesWithFootage({ video, captions, facecams, texts }: Project, id: string): boolean {
  const isIn = (items: readonly { id: string }[]) => items.some((item) => item.id === id);
  return isIn(video) || isIn(captions) || isIn(facecams) || isIn(texts.filter(({ followClipId }) => followClipId));
}

/** Clips pass a neighbour when the pointer has passed the middle of it. The search goes on from the last place. */
function nextSlot(others: readonly Span[], duration: number, from: number, time: number): number {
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
