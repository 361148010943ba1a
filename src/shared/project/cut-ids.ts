/**
 * Gives the pieces of one item their ids: the first keeps the item's, the others count on from it.
 * Every id given out is added to those taken.
 */
export function withCutIds<T extends { id: string }>(pieces: readonly T[], taken: Set<string>): T[] {
  return pieces.map((piece, index) => {
    if (index === 0) return piece;
    let count = index;
    while (taken.has(`${piece.id}:cut:${count}`)) count++;
    const id = `${piece.id}:cut:${count}`;
    taken.add(id);
    return { ...piece, id };
  });
}
