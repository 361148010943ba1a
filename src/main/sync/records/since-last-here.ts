import { type SyncKind, type SyncRecord, syncKey } from '../../../shared/sync/sync-record.ts';
import type { Deletion } from './apply-items.ts';
import type { SyncItem } from './items.ts';
import { recordHash } from './record-hash.ts';

/** These stay with their user, who may have worked here for long without a connection. All else is the computer's. */
const OF_USERS: readonly SyncKind[] = ['streamer', 'watchGroup'];

type Hashes = ReadonlyMap<string, string>;

/** What happened to an account's items while others worked at this computer. `agreed` is what both had when its user left. */
export function sinceLastHere(records: readonly SyncRecord[], agreed: Hashes, here: Hashes) {
  const isUnchanged = (key: string) => agreed.get(key) === here.get(key);
  return {
    /** Elsewhere. What was worked on here since stays. */
    deleted: records.flatMap((record): Deletion[] => {
      const { kind, id, data } = record;
      return data === null && (OF_USERS.includes(kind) || isUnchanged(syncKey(record))) ? [{ kind, id, data }] : [];
    }),
    /** Whether nobody has changed it elsewhere: then it is as its user left it here, also where that deleted it. */
    isAsLeft: (item: SyncItem) => OF_USERS.includes(item.kind) && agreed.get(syncKey(item)) === recordHash(item.data),
  };
}
