import { join } from 'node:path';
import { z } from 'zod';
import { writeJsonFile } from '../../src/main/core/json-file.ts';
import {
  type LoggedRecord,
  LoggedRecordSchema,
  SYNC_BATCH_SIZE,
  type SyncRecord,
  syncKey,
} from '../../src/shared/sync/sync-record.ts';
import { readStored } from '../stored.ts';

const LogSchema = z.object({ version: z.literal(1), seq: z.int(), records: z.array(LoggedRecordSchema) });

export type SyncLog = Awaited<ReturnType<typeof openSyncLog>>;

/** What an account's computers told of its items: of each the newest version, in the order in which they came. */
export async function openSyncLog(folder: string) {
  const file = join(folder, 'sync.json');
  const stored = await readStored(file, LogSchema);
  let seq = stored?.seq ?? 0;
  const newest = new Map((stored?.records ?? []).map((record) => [syncKey(record), record]));
  return {
    after: (number: number) => {
      const later = [...newest.values()].filter((record) => record.seq > number);
      const records = later.slice(0, SYNC_BATCH_SIZE);
      const more = later.length > records.length;
      return { records, seq: more ? (records.at(-1)?.seq ?? seq) : seq, more };
    },
    /** The clocks of computers differ: what came last is the newest. */
    add: async (records: readonly SyncRecord[]) => {
      for (const record of records) {
        const key = syncKey(record);
        newest.delete(key);
        seq += 1;
        newest.set(key, { ...record, seq } satisfies LoggedRecord);
      }
      await writeJsonFile(file, { version: 1, seq, records: [...newest.values()] });
      return seq;
    },
  };
}
