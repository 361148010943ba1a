import { type AccountsDocument, tidyAccounts } from '../../shared/accounts/accounts-document.ts';

interface Item {
  readonly id: string;
}

/** The current document with what an edit changed since its base, so that it undoes nothing that others did since. */
export function mergeAccounts(
  base: AccountsDocument,
  edited: AccountsDocument,
  current: AccountsDocument,
): AccountsDocument {
  return tidyAccounts({
    version: 1,
    streamers: mergeLists(base.streamers, edited.streamers, current.streamers),
    groups: mergeLists(base.groups, edited.groups, current.groups),
    socials: mergeLists(base.socials, edited.socials, current.socials),
    watchGroups: mergeLists(base.watchGroups, edited.watchGroups, current.watchGroups),
  });
}

function mergeLists<Each extends Item>(base: readonly Each[], edited: readonly Each[], current: readonly Each[]) {
  const [before, mine, theirs] = [byId(base), byId(edited), byId(current)];
  // The edit's own order also says where something stands that it brings back.
  const theirsCounts = isReordered(before, theirs) && !isReordered(before, mine);
  const ordered = theirsCounts ? [...current, ...edited] : [...edited, ...current];
  return [...new Set(ordered.map(({ id }) => id))].flatMap((id) => {
    const merged = mergeItems(before.get(id), mine.get(id), theirs.get(id));
    return merged ? [merged] : [];
  });
}

const byId = <Each extends Item>(items: readonly Each[]) => new Map(items.map((item) => [item.id, item]));

function isReordered(before: ReadonlyMap<string, Item>, after: ReadonlyMap<string, Item>) {
  const kept = [...before.keys()].filter((id) => after.has(id));
  return !isSame(
    kept,
    [...after.keys()].filter((id) => before.has(id)),
  );
}

/** An absent item has been removed, or not been added yet. */
function mergeItems<Each extends Item>(before?: Each, mine?: Each, theirs?: Each): Each | undefined {
  if (isSame(before, mine)) return theirs;
  if (!before || !mine || !theirs) return mine;
  const keys = Object.keys(mine) as (keyof Each)[];
  const merged = keys.map((key) => [key, isSame(before[key], mine[key]) ? theirs[key] : mine[key]]);
  return Object.fromEntries(merged) as Each;
}

/** Records that passed a schema have their fields in one order. */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);
