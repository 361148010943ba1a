import type { Project } from '../../../shared/project/document.ts';
import { ASPECT_RATIO } from '../../../shared/project/settings.ts';
import { keptList, patched } from '../../../shared/timeline/kept.ts';
import { type HalfExtents, halfExtents } from './box-bounds.ts';

/** Where graphics may be: inside the video, or anywhere that still touches it, where the video cuts them off. */
export type Bounds = 'video' | 'touching-video';

interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
  rotation: number;
}

/** A box that is larger than its room covers the whole room. */
function held(value: number, half: number, room: number): number {
  const [one, other] = [half - room, 100 + room - half];
  return Math.min(Math.max(value, Math.min(one, other)), Math.max(one, other));
}

/** Keeps a box by its upright bounds. */
export function constrainBox<Item extends Box>(item: Item, bounds: Bounds, frameRatio: number): Item {
  const { hw, hh } = halfExtents(item, frameRatio);
  const room = (half: number) => (bounds === 'touching-video' ? 2 * half : 0);
  return patched<Box>(item, { x: held(item.x, hw, room(hw)), y: held(item.y, hh, room(hh)) }) as Item;
}

/** Pulls back the pictures and shapes that a change moved too far; in a frame of another shape, all of them. */
export function constrainGraphics(next: Project, before: Project, bounds: Bounds): Project {
  const reshaped = next.settings.aspect !== before.settings.aspect;
  const frameRatio = ASPECT_RATIO[next.settings.aspect];
  const constrained = <Item extends Box & { id: string }>(items: Item[], earlier: Item[]): Item[] => {
    if (items === earlier && !reshaped) return items;
    const known = new Map(earlier.map((item) => [item.id, item]));
    const isPlaced = (item: Item) => !reshaped && samePlace(item, known.get(item.id));
    return keptList(
      items,
      items.map((item) => (isPlaced(item) ? item : constrainBox(item, bounds, frameRatio))),
    );
  };
  return patched(next, {
    shapes: constrained(next.shapes, before.shapes),
    overlays: constrained(next.overlays, before.overlays),
  });
}

function samePlace(one: Box, other: Box | undefined): boolean {
  return (
    other !== undefined && (['x', 'y', 'w', 'h', 'rotation'] as const).every((field) => one[field] === other[field])
  );
}

/** How far boxes reach past the frame, as shares of its width and height. */
export function graphicsReach(boxes: readonly Box[], frameRatio: number): { x: number; y: number } {
  const beyond = (centre: number, half: number) => Math.max(half - centre, centre + half - 100);
  const reach = (of: (box: Box, extents: HalfExtents) => number) =>
    boxes.reduce((most, box) => Math.max(most, of(box, halfExtents(box, frameRatio))), 0) / 100;
  return { x: reach(({ x }, { hw }) => beyond(x, hw)), y: reach(({ y }, { hh }) => beyond(y, hh)) };
}
