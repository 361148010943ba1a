/**
 * Gives the pieces of one item their ids: the first keeps the item's, the others count on from it.
 * Every id given out is added to those taken.
 */
export function withCutIds<T extends { id: string }>(pieces: readonly T[], taken: Set<string>): T[] {
  return pieces.map((piece, index) => (index === 0 ? piece : withFreeId(piece, taken, index)));
}

export function withFreeId<T extends { id: string }>(piece: T, taken: Set<string>, count = 1): T {
  let next = count;
  while (taken.has(`${piece.id}:cut:${next}`)) next++;
  const id = `${piece.id}:cut:${next}`;
  taken.add(id);
  return { ...piece, id };
}

/** Whether two items are pieces of one. */
export const isOfOne = (one: { id: string }, other: { id: string }): boolean => wholeId(one.id) === wholeId(other.id);

/** The id of the item that a piece was cut off. */
export const wholeId = (id: string) => id.replace(/(:cut:\d+)+$/, '');
