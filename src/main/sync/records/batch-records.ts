import { isRecord } from '../../../shared/repair.ts';
import { SYNC_BATCH_SIZE, type SyncKind, type SyncRecord, syncKey } from '../../../shared/sync/sync-record.ts';

/** What others name comes before them. */
const ORDER: Readonly<Record<SyncKind, number>> = {
  streamer: 0,
  template: 1,
  group: 2,
  social: 2,
  watchGroup: 3,
  prefs: 4,
};

/** A group and its social accounts belong together: one without the other is worth nothing. */
export function unitOf({ kind, id, data }: Pick<SyncRecord, 'kind' | 'id' | 'data'>): string {
  return kind === 'social' && isRecord(data) && typeof data.groupId === 'string'
    ? syncKey({ kind: 'group', id: data.groupId })
    : syncKey({ kind, id });
}

/** Cuts what is to be sent into requests. */
export function batchRecords<Each extends SyncRecord>(records: readonly Each[], size = SYNC_BATCH_SIZE): Each[][] {
  const units = new Map<string, Each[]>();
  for (const record of records.toSorted((one, other) => ORDER[one.kind] - ORDER[other.kind])) {
    const unit = unitOf(record);
    units.set(unit, [...(units.get(unit) ?? []), record]);
  }
  const batches: Each[][] = [[]];
  for (const unit of units.values()) {
    if ((batches.at(-1)?.length ?? 0) + unit.length > size) batches.push([]);
    for (const record of unit) {
      if (batches.at(-1)?.length === size) batches.push([]);
      batches.at(-1)?.push(record);
    }
  }
  return batches.filter(({ length }) => length > 0);
}
