import type { Clip } from '../project/clip.ts';
import { wholeId } from '../project/cut-ids.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import { keptList } from '../project/kept.ts';
import type { Offcut } from '../project/offcut.ts';

/** A clip that is cut in two leaves what was cut off its end to the second part. */
export function dividedOffcuts(offcuts: Offcut[], first: Clip, secondId: string): Offcut[] {
  const isBehind = ({ clipId, from }: Offcut) => clipId === first.id && from > first.in;
  const divided = offcuts.map((offcut) => (isBehind(offcut) ? { ...offcut, clipId: secondId } : offcut));
  return keptList(offcuts, divided);
}

/** A copied clip can be pulled out like the one that it was made of. Tells the copies by the ids of their originals. */
export function withCopies(offcuts: Offcut[], copies: ReadonlyMap<string, string>): Offcut[] {
  const wholes = new Map(Array.from(copies, ([id, copy]) => [wholeId(id), copy]));
  const copied = <Item extends { id: string }>(item: Item): Item => ({
    ...item,
    id: wholes.get(wholeId(item.id)) ?? item.id,
  });
  const added = offcuts.flatMap((offcut) => {
    const clipId = copies.get(offcut.clipId);
    if (clipId === undefined) return [];
    const { captions, facecams } = offcut;
    return [{ ...offcut, clipId, captions: captions.map(copied), ...(facecams && { facecams: facecams.map(copied) }) }];
  });
  return added.length > 0 ? [...added, ...offcuts] : offcuts;
}

/** With a caption or a facecam block that the user deletes goes what was cut off it. */
export function withoutRestsOf(offcuts: readonly Offcut[], ids: readonly string[]): Offcut[] {
  const gone = new Set(ids.map(wholeId));
  const rest = <Item extends { id: string }>(items: readonly Item[]) =>
    items.filter(({ id }) => !gone.has(wholeId(id)));
  return offcuts.map((offcut) => {
    const { captions, facecams } = offcut;
    return { ...offcut, captions: rest(captions), ...(facecams && { facecams: rest(facecams) }) };
  });
}

/** What changes with every facecam block that shows. */
export function withBlocks(offcuts: Offcut[], change: (block: FacecamBlock) => FacecamBlock): Offcut[] {
  const changed = offcuts.map((offcut) =>
    offcut.facecams ? { ...offcut, facecams: offcut.facecams.map(change) } : offcut,
  );
  return keptList(offcuts, changed);
}

export const withoutBlocks = (offcuts: readonly Offcut[]): Offcut[] =>
  offcuts.map(({ facecams: _, ...offcut }) => offcut);
