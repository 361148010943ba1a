import type { SyncChoice } from '../../bridge/channels/sync.ts';
import { syncKey } from '../../shared/sync/sync-record.ts';
import type { Template } from '../../shared/templates/template.ts';
import { fetchPictures } from './pictures/fetch-pictures.ts';
import { knownPlaceholder } from './pictures/known-pictures.ts';
import { applyItems, EMPTY_SETUP } from './records/apply-items.ts';
import { hashesOf, itemsOf, readItem, type Setup } from './records/items.ts';
import {
  addOwnStreamers,
  adoptAccountStreamers,
  countSetup,
  hasOwnData,
  holdsAll,
  mergeBoth,
} from './records/merge-setups.ts';
import { standInsFor } from './records/prefs.ts';
import { sinceLastHere } from './records/since-last-here.ts';
import { currentSetup, storeSetup } from './stores.ts';
import { askSyncChoice } from './sync-choice.ts';
import { pullRecords, syncGuard } from './sync-request.ts';
import { noteSyncState, saveSyncState, syncState } from './sync-state.ts';

/** Brings together what this computer and an account hold that have never met, or not since others worked here. */
export async function firstSync(token: string, accountId: string) {
  const readAt = Date.now();
  const { records, seq } = await pullRecords(token, 0);
  const items = records.flatMap((record) => readItem(record) ?? []);
  const heardOf = new Set(records.map(syncKey));
  const { [accountId]: agreed = {}, ...left } = syncState().left;
  const here = hashesOf(currentSetup(), knownPlaceholder);
  const { deleted, isAsLeft } = sinceLastHere(records, new Map(Object.entries(agreed)), here);
  const isAllThere = holdsAll(applyItems(EMPTY_SETUP, items), applyItems(currentSetup(), deleted), knownPlaceholder);
  // Another account may have had these pictures.
  noteSyncState({ images: {} });

  let choice: SyncChoice | null = null;
  let placed: ReadonlyMap<string, Template> | null = null;
  // Each wait gives the user time for changes, and then everything is looked at anew.
  for (;;) {
    syncGuard(token);
    const computer = applyItems(currentSetup(), deleted);
    const arrived = placed ? items.filter(({ kind, id }) => kind !== 'template' || placed?.has(id)) : items;
    const there = applyItems(EMPTY_SETUP, arrived);
    // Users who take turns at a computer would be asked each time, of what is the same.
    const kept = choice ?? obviousChoice(computer, there) ?? (isAllThere ? 'both' : null);
    if (!kept) {
      choice = await askSyncChoice(countSetup(computer), countSetup(there));
      continue;
    }
    if (kept !== 'computer' && !placed) {
      placed = await fetchPictures(token, there.templates);
      continue;
    }
    const ours = itemsOf(computer);
    const newest = arrived.flatMap((item) => (isAsLeft(item) ? (ours.get(syncKey(item)) ?? []) : item));
    const account = addOwnStreamers(applyItems(EMPTY_SETUP, newest), computer, heardOf);
    const next = merged(kept, computer, withOurPictures(account, placed));
    await storeSetup(next);
    syncGuard(token);
    // What this release can't read is the account's alone: remembered, it would look deleted here.
    const known = hashesOf(there, (placeholder) => placeholder);
    const prefs = records.find(({ kind }) => kind === 'prefs');
    const { accountId: last, records: lastAgreed } = syncState();
    noteSyncState({
      accountId,
      left: last === null ? left : { ...left, [last]: lastAgreed },
      // A template whose pictures were missing has to come again.
      seq: arrived.length === items.length ? seq : 0,
      readAt,
      records: Object.fromEntries(known),
      cutShort: {},
      // Kept as they are here, they were all chosen.
      standIns: standInsFor(prefs?.data, kept === 'computer' ? {} : { ...computer.prefs, ...next.prefs }),
    });
    return saveSyncState();
  }
}

/** Null when both hold something that its user may miss. */
function obviousChoice(computer: Setup, account: Setup): SyncChoice | null {
  if (!hasOwnData(computer)) return 'account';
  return hasOwnData(account) ? null : 'computer';
}

function merged(choice: SyncChoice, computer: Setup, account: Setup): Setup {
  if (choice === 'computer') return adoptAccountStreamers(computer, account);
  return choice === 'both' ? mergeBoth(computer, account) : account;
}

const withOurPictures = (account: Setup, placed: ReadonlyMap<string, Template> | null): Setup => ({
  ...account,
  templates: account.templates.flatMap(({ id }) => placed?.get(id) ?? []),
});
