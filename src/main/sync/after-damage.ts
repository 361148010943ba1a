import type { SyncKind } from '../../shared/sync/sync-record.ts';
import { wasDamaged, wasMissing } from '../core/json-file.ts';
import { inUserData } from '../core/user-data.ts';
import { knownPlaceholder } from './pictures/known-pictures.ts';
import { hashesOf } from './records/items.ts';
import { currentSetup } from './stores.ts';
import { noteSyncState, saveSyncState, syncState } from './sync-state.ts';

/** Where items are kept. */
const FILES: readonly (readonly [file: string, kinds: readonly SyncKind[]])[] = [
  ['accounts.json', ['streamer', 'group', 'social', 'watchGroup']],
  ['account-follows.json', ['streamer', 'group', 'watchGroup']],
  ['templates.json', ['template']],
  ['settings.json', ['prefs']],
];

/** What the reading of a damaged file may have changed without losing it. */
const CHANGED: readonly string[] = ['group', 'watchGroup', 'prefs'] satisfies SyncKind[];

/**
 * What a damaged or lost document no longer holds wasn't deleted by anybody: the account gives it back. This has to be
 * stored before the document is written again, which then looks whole.
 */
export async function expectLostItems() {
  const lost = FILES.filter(([file]) => wasDamaged(inUserData(file)) || wasMissing(inUserData(file)));
  const kinds = new Set<string>(lost.flatMap(([, kinds]) => kinds));
  const { records, left } = syncState();
  const isLost = (key: string) => kinds.has(key.slice(0, key.indexOf(':')));
  if (![records, ...Object.values(left)].some((known) => Object.keys(known).some(isLost))) return;
  const now = currentSetup();
  const held = hashesOf(now, knownPlaceholder);
  const expected = Object.entries(records).flatMap(([key, hash]) => {
    if (!isLost(key)) return [[key, hash]];
    const here = held.get(key);
    if (here === undefined) return [];
    return [[key, CHANGED.includes(key.slice(0, key.indexOf(':'))) ? here : hash]];
  });
  const stillLeft = Object.entries(left).map(([user, known]) => {
    return [user, Object.fromEntries(Object.entries(known).filter(([key]) => !isLost(key)))];
  });
  noteSyncState({
    records: Object.fromEntries(expected),
    left: Object.fromEntries(stillLeft),
    seq: 0,
    ...(kinds.has('prefs') && { standIns: now.prefs }),
  });
  await saveSyncState();
}
