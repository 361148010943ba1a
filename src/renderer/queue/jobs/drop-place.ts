export interface DropPlace {
  /** The row that the pointer is over. */
  over: string;
  /** On its upper half. */
  before: boolean;
}

/** Where the dragged job comes to stand among the others; null when the row has left the list meanwhile. */
export function dropIndex(waiting: readonly string[], dragged: string, { over, before }: DropPlace): number | null {
  const index = waiting.filter((id) => id !== dragged).indexOf(over);
  return index < 0 ? null : index + (before ? 0 : 1);
}
