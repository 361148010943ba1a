import { z } from 'zod';
import { SafeIdSchema } from '../project/fields.ts';

export const SYNC_KINDS = ['streamer', 'group', 'social', 'watchGroup', 'template', 'prefs'] as const;
export type SyncKind = (typeof SYNC_KINDS)[number];

/** The most records of one push, and of one answer. */
export const SYNC_BATCH_SIZE = 500;
/** In characters of its JSON text; a larger item stays on its computer. */
export const SYNC_RECORD_MAX = 65_536;
export const SYNC_IMAGE_MAX_BYTES = 5 * 1024 * 1024;

/** One item as it travels between the computers of an account. */
export const SyncRecordSchema = z.object({
  kind: z.enum(SYNC_KINDS),
  id: SafeIdSchema,
  /** null: the item was deleted. */
  data: z.unknown().refine((data) => data !== undefined),
  /** In ms since 1970, by the clock of the computer that sent it. */
  updatedAt: z.int().min(0),
});
export type SyncRecord = z.infer<typeof SyncRecordSchema>;

/** A record with its place in the account's log. */
export const LoggedRecordSchema = SyncRecordSchema.extend({ seq: z.number() });
export type LoggedRecord = z.infer<typeof LoggedRecordSchema>;

export const syncKey = ({ kind, id }: Pick<SyncRecord, 'kind' | 'id'>) => `${kind}:${id}`;
