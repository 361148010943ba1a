import { z } from 'zod';
import { createDocument } from '../core/document.ts';
import { currentSettings } from '../core/settings.ts';
import { inUserData } from '../core/user-data.ts';

const PictureSchema = z.object({ size: z.number(), mtimeMs: z.number(), hash: z.string() });

const SyncStateSchema = z.object({
  version: z.literal(1),
  /** Whose first sync this computer has finished. */
  accountId: z.string().nullable(),
  /** The place in the account's log up to which this computer has read. */
  seq: z.int().min(0),
  /** When it read that. */
  readAt: z.int().default(Date.now),
  /** The hash of each item as it was last the same here and in the account, by its key. */
  records: z.record(z.string(), z.string()),
  /** The same of the accounts of this computer's other users, as it was when they left. */
  left: z.record(z.string(), z.record(z.string(), z.string())).default({}),
  /** The account's own hash of each item that stands here with less in it: it names others that aren't here. */
  cutShort: z.record(z.string(), z.string()).default({}),
  /** Picture files that the account has, by their paths, as they were when it got them. */
  images: z.record(z.string(), PictureSchema),
  /** Preferences that nobody chose: the value that was stored, or that the account has, couldn't be read. */
  standIns: z.record(z.string(), z.unknown()).default({}),
});
export type SyncState = z.infer<typeof SyncStateSchema>;

const EMPTY = SyncStateSchema.parse({ version: 1, accountId: null, seq: 0, records: {}, images: {} });

/** What this computer remembers from one sync to the next. */
const document = createDocument(
  () => inUserData('sync-state.json'),
  (raw) => {
    const { success, data } = SyncStateSchema.safeParse(raw);
    return { value: success ? data : EMPTY, isWhole: success };
  },
);

let saved: SyncState | undefined;

export async function loadSyncState() {
  saved = await document.load();
  const standIns = Object.entries(saved.standIns);
  if (standIns.length === 0) return;
  // Since the last run a newer release may have come, which understands the account's. Its defaults are nobody's choice.
  const settings: Readonly<Record<string, unknown>> = currentSettings();
  const now = standIns.map(([key, value]) => [key, value ?? settings[key] ?? null]);
  noteSyncState({ seq: 0, standIns: Object.fromEntries(now) });
}

export const syncState = document.now;

/** In memory alone, until the state is saved. */
export const noteSyncState = (change: Partial<SyncState>) => document.hold((state) => ({ ...state, ...change }));

export async function saveSyncState() {
  if (syncState() !== saved) saved = await document.change((state) => state);
}
