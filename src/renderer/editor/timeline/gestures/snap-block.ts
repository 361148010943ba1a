import { snap, snapPoints } from '../../../../shared/edits/snapping.ts';
import type { Item } from '../../../../shared/project/document.ts';
import type { Press } from './press.ts';

const SNAP_PX = 8;

/** Lets the edges of an item stick to what is near them. */
export function snapper({ project, zoom, playhead, snapOn }: Press, id: string): (time: number) => number {
  if (!snapOn) return (time) => time;
  const points = snapPoints(project, id, playhead);
  return (time) => snap(time, points, SNAP_PX / zoom);
}

/** Where an item wants to start that is moved by some seconds: of its two edges, the one that is nearer sticks. */
export function wantedStart(press: Press, item: Item): (seconds: number) => number {
  const stick = snapper(press, item.id);
  const pull = (time: number) => stick(time) - time;
  return (seconds) => {
    const start = item.start + seconds;
    const byStart = pull(start);
    const byEnd = pull(start + item.duration);
    const endWins = byEnd !== 0 && (byStart === 0 || Math.abs(byEnd) < Math.abs(byStart));
    return start + (endWins ? byEnd : byStart);
  };
}
