/** The clips that are ticked, with the one picked last: a range begins there. */
export interface Picks {
  readonly ids: ReadonlySet<string>;
  readonly anchor: string | null;
}

export const NO_PICKS: Picks = { ids: new Set(), anchor: null };

/** Turns a clip's tick over. A range from the anchor to it takes the same state. */
export function pickClips({ ids, anchor }: Picks, order: readonly string[], id: string, isRange: boolean): Picks {
  const [from, to] = [order.indexOf(anchor ?? ''), order.indexOf(id)];
  const changed = isRange && from >= 0 && to >= 0 ? order.slice(Math.min(from, to), Math.max(from, to) + 1) : [id];
  const others = [...ids].filter((other) => !changed.includes(other));
  return { ids: new Set(ids.has(id) ? others : [...others, ...changed]), anchor: id };
}

export const pickAll = ({ ids, anchor }: Picks, order: readonly string[]): Picks => ({
  ids: new Set([...ids, ...order]),
  anchor,
});

export const unpick = ({ ids }: Picks, done: readonly string[]): Picks => ({
  ids: new Set([...ids].filter((id) => !done.includes(id))),
  anchor: null,
});

export const allPicked = ({ ids }: Picks, order: readonly string[]): boolean =>
  order.length > 0 && order.every((id) => ids.has(id));
