import type { SyncRecord } from '../../shared/sync/sync-record.ts';
import { syncKey } from '../../shared/sync/sync-record.ts';
import { fetchPictures } from './pictures/fetch-pictures.ts';
import { knownPlaceholder } from './pictures/known-pictures.ts';
import { canTravel } from './push-changes.ts';
import { applyItems, type Deletion } from './records/apply-items.ts';
import { hashesOf, itemsOf, readItem, type SyncItem, WAITING } from './records/items.ts';
import { standInsFor } from './records/prefs.ts';
import { recordHash } from './records/record-hash.ts';
import { currentSetup, storeSetup } from './stores.ts';
import { syncGuard } from './sync-request.ts';
import { noteSyncState, syncState } from './sync-state.ts';

const PREFS = syncKey({ kind: 'prefs', id: 'prefs' });

/** What the account has under a key. */
interface Pulled {
  readonly key: string;
  /** Undefined where this release can't read it, or its pictures are missing. */
  readonly item: SyncItem | Deletion | undefined;
  /** None for a deletion. */
  readonly hash: string | undefined;
}

function readPulled(record: SyncRecord): Pulled {
  const { kind, id, data } = record;
  const key = syncKey(record);
  if (data === null) return { key, item: { kind, id, data }, hash: undefined };
  const item = readItem(record);
  return { key, item, hash: recordHash(item ? item.data : data) };
}

/**
 * Takes over what other computers changed, and leaves alone what was changed here since the push, unless the account's is
 * the newer. Answers whether that was passed over, and has to be looked at once more.
 */
export async function applyPulled(
  token: string,
  pulled: readonly SyncRecord[],
  stale: ReadonlySet<string>,
): Promise<boolean> {
  const news = pulled.map(readPulled).filter(({ key, hash }) => hash !== syncState().records[key] || stale.has(key));
  const prefs = pulled.find(({ kind }) => kind === 'prefs');
  if (news.length === 0 && !prefs) return false;
  const templates = news.flatMap(({ item }) => (item?.kind === 'template' && item.data ? [item.data] : []));
  const placed = await fetchPictures(token, templates);

  // From here on nothing may wait until the stores have it all: the user goes on working.
  const now = currentSetup();
  const items = itemsOf(now);
  const before = hashesOf(now, knownPlaceholder);
  const known = { ...syncState().records };
  const cutShort = { ...syncState().cutShort };
  const agree = (key: string, hash: string | undefined) => {
    if (hash === undefined || hash === WAITING) delete known[key];
    else known[key] = hash;
  };
  const taken = new Map<string, SyncItem | Deletion>();
  let passedOver = false;
  for (const { key, item, hash } of news) {
    const here = before.get(key);
    const ours = item?.kind === 'template' && item.data ? withPictures(item, placed) : item;
    if (here === hash) agree(key, hash);
    // The account's is no newer; only what was deleted here can still come back.
    else if (hash === known[key] && here !== undefined) continue;
    else if (here !== known[key] && !stale.has(key)) {
      const held = items.get(key);
      passedOver ||= here !== WAITING && (!held || canTravel(held));
    } else if (ours) taken.set(key, ours);
    else {
      // Its pictures may still come.
      passedOver ||= item !== undefined;
      // Nobody here deleted it.
      if (here === undefined) agree(key, undefined);
    }
  }
  const next = applyItems(now, [...taken.values()]);
  // Until the user's own changes are sent, it has to stay known which of the others stand in for the account's.
  const isSettled = taken.has(PREFS) || before.get(PREFS) === known[PREFS];
  const standIns = prefs && isSettled ? standInsFor(prefs.data, next.prefs) : syncState().standIns;
  if (taken.size > 0) {
    const saved = storeSetup(next);
    const after = hashesOf(currentSetup(), knownPlaceholder);
    // As the stores hold it, which may be less than was pulled. What its loss changed elsewhere is for the next push.
    for (const key of taken.keys()) agree(key, after.get(key));
    for (const { key, hash } of news) {
      if (!taken.get(key)?.data || key === PREFS || hash === undefined || after.get(key) === hash) continue;
      cutShort[key] = hash;
      // What it names may still come.
      passedOver = true;
    }
    await saved;
    syncGuard(token);
  }
  noteSyncState({ records: known, cutShort, standIns });
  return passedOver;
}

function withPictures(item: SyncItem, placed: ReadonlyMap<string, unknown>): SyncItem | undefined {
  const data = placed.get(item.id);
  return data ? ({ ...item, data } as SyncItem) : undefined;
}
