import { z } from 'zod';
import { SITES } from '../links/site-hosts.ts';
import { IdField } from '../project/fields.ts';
import { normalizeHandle } from './handle.ts';
import { SOCIAL_PLATFORMS } from './social-platforms.ts';

export const StreamerSchema = z.object({
  id: IdField,
  platform: z.enum(SITES),
  /** The Twitch login, the Kick slug, or the YouTube handle or channel id. */
  channel: z.string().min(1),
  name: z.string().min(1),
  favourite: z.boolean().default(false),
});
export type Streamer = z.infer<typeof StreamerSchema>;

export const DEFAULT_NAME_PATTERN = '{clip}';

export const BrandGroupSchema = z.object({
  id: IdField,
  /** null: named after its first social account. */
  name: z.string().nullable().default(null),
  /** Whose new clips the group takes. */
  streamerIds: z.array(IdField).default([]),
  templateId: IdField.nullable().default(null),
  namePattern: z.string().default(DEFAULT_NAME_PATTERN),
  /** The number that the last file named with "{n}" got. */
  fileNumber: z.int().min(0).default(0),
});
/** Social accounts that get the same files. */
export type BrandGroup = z.infer<typeof BrandGroupSchema>;

export const SocialAccountSchema = z.object({
  id: IdField,
  platform: z.enum(SOCIAL_PLATFORMS),
  /** Without the at sign. */
  handle: z.string().transform(normalizeHandle).pipe(z.string().min(1)),
  groupId: IdField,
});
export type SocialAccount = z.infer<typeof SocialAccountSchema>;

export const WatchGroupSchema = z.object({ id: IdField, name: z.string().min(1), streamerIds: z.array(IdField) });
/** Two or more streamers that open together. */
export type WatchGroup = z.infer<typeof WatchGroupSchema>;

const AccountsSchema = z.object({
  version: z.literal(1),
  streamers: z.array(StreamerSchema),
  groups: z.array(BrandGroupSchema),
  socials: z.array(SocialAccountSchema),
  watchGroups: z.array(WatchGroupSchema),
  /** On a copy in the interface: which of the documents given out it was made from. Never stored. */
  revision: z.int().exactOptional(),
});
export type AccountsDocument = z.infer<typeof AccountsSchema>;

export const emptyAccounts = (): AccountsDocument => ({
  version: 1,
  streamers: [],
  groups: [],
  socials: [],
  watchGroups: [],
});

/** Reads whatever a file or another computer holds: each list keeps its good entries, and loose ends go. */
export function parseAccounts(value: unknown): AccountsDocument {
  const lists = (typeof value === 'object' && value !== null ? value : {}) as Record<string, unknown>;
  return tidyAccounts({
    version: 1,
    streamers: goodOnes(StreamerSchema, lists.streamers),
    groups: goodOnes(BrandGroupSchema, lists.groups),
    socials: goodOnes(SocialAccountSchema, lists.socials),
    watchGroups: goodOnes(WatchGroupSchema, lists.watchGroups),
  });
}

function goodOnes<Schema extends z.ZodType>(schema: Schema, list: unknown): z.infer<Schema>[] {
  if (!Array.isArray(list)) return [];
  return list.map((item) => schema.safeParse(item)).flatMap((read) => (read.success ? [read.data] : []));
}

/** Reads a document that must be whole, and fails on one that tidying would change. */
export function checkAccounts(value: unknown): AccountsDocument {
  const accounts = AccountsSchema.parse(value);
  if (JSON.stringify(tidyAccounts(accounts)) !== JSON.stringify(accounts)) {
    throw new Error('accounts document has broken references or duplicate ids');
  }
  return accounts;
}

/** Drops second entries of one id, references to what is gone, and groups that have lost their members. */
export function tidyAccounts(accounts: AccountsDocument): AccountsDocument {
  const streamers = uniqueById(accounts.streamers);
  const known = new Set(streamers.map(({ id }) => id));
  const withKnownStreamers = <Group extends { streamerIds: string[] }>(group: Group) => ({
    ...group,
    streamerIds: [...new Set(group.streamerIds)].filter((id) => known.has(id)),
  });
  const groups = uniqueById(accounts.groups).map(withKnownStreamers);
  const socials = uniqueById(accounts.socials).filter(({ groupId }) => groups.some(({ id }) => id === groupId));
  return {
    ...accounts,
    streamers,
    groups: groups.filter(({ id }) => socials.some(({ groupId }) => groupId === id)),
    socials,
    watchGroups: uniqueById(accounts.watchGroups)
      .map(withKnownStreamers)
      .filter(({ streamerIds }) => streamerIds.length >= 2),
  };
}

function uniqueById<Item extends { id: string }>(items: readonly Item[]): Item[] {
  const seen = new Set<string>();
  return items.filter(({ id }) => !seen.has(id) && seen.add(id));
}
