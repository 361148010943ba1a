import { z } from 'zod';
import { type AccountsDocument, parseAccounts } from '../../shared/accounts/accounts-document.ts';

const ProfileSchema = z.object({
  /** Their entries are checked when the profile is taken up. */
  streamers: z.array(z.unknown()),
  watchGroups: z.array(z.unknown()),
  /** The streamers of each account group, by its id. */
  groupStreamers: z.record(z.string(), z.array(z.string())),
});
/** What of the accounts document belongs to one user; account groups and social accounts belong to the computer. */
type Profile = z.infer<typeof ProfileSchema>;

/** account-follows.json. */
export const ProfilesSchema = z.object({
  version: z.literal(1),
  /** Whose lists the accounts document holds; null while nobody is signed in. */
  owner: z.string().nullable(),
  profiles: z.record(z.string(), ProfileSchema),
});
export type Profiles = z.infer<typeof ProfilesSchema>['profiles'];

const NOBODY: Profile = { streamers: [], watchGroups: [], groupStreamers: {} };

export const profileOf = ({ streamers, watchGroups, groups }: AccountsDocument): Profile => ({
  streamers,
  watchGroups,
  groupStreamers: Object.fromEntries(groups.map(({ id, streamerIds }) => [id, streamerIds])),
});

export function withProfile(accounts: AccountsDocument, profile: Profile = NOBODY): AccountsDocument {
  const { streamers, watchGroups, groupStreamers } = profile;
  const groups = accounts.groups.map((group) => ({ ...group, streamerIds: groupStreamers[group.id] ?? [] }));
  return parseAccounts({ ...accounts, streamers, watchGroups, groups });
}
