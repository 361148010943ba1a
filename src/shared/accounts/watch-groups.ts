import { accountMessages } from './account-messages.ts';
import type { AccountsDocument, WatchGroup } from './accounts-document.ts';
import { type AccountsOutcome, refused } from './outcome.ts';

export function makeWatchGroup(accounts: AccountsDocument, { id, name, streamerIds }: WatchGroup): AccountsOutcome {
  const known = [...new Set(streamerIds)].filter((each) => accounts.streamers.some((streamer) => streamer.id === each));
  if (!name.trim()) return refused(accountMessages.groupName);
  if (known.length < 2) return refused(accountMessages.twoStreamers);
  const group: WatchGroup = { id, name: name.trim(), streamerIds: known };
  return { ok: true, accounts: { ...accounts, watchGroups: [...accounts.watchGroups, group] } };
}
