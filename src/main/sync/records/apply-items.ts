import { emptyAccounts, tidyAccounts } from '../../../shared/accounts/accounts-document.ts';
import type { SyncKind } from '../../../shared/sync/sync-record.ts';
import type { Setup, SyncItem } from './items.ts';

export const EMPTY_SETUP: Setup = { accounts: emptyAccounts(), templates: [], prefs: {} };

/** The end of an item. */
export interface Deletion {
  readonly kind: SyncKind;
  readonly id: string;
  readonly data: null;
}

const byId = <Item extends { readonly id: string }>(items: readonly Item[]) =>
  new Map(items.map((item) => [item.id, item]));

/** A setup with some items changed, added or deleted, and without what then leads nowhere. */
export function applyItems({ accounts, templates, prefs }: Setup, changes: readonly (SyncItem | Deletion)[]): Setup {
  const kept = {
    streamer: byId(accounts.streamers),
    group: byId(accounts.groups),
    social: byId(accounts.socials),
    watchGroup: byId(accounts.watchGroups),
    template: byId(templates),
  };
  let shared = prefs;
  for (const { kind, id, data } of changes) {
    if (kind === 'prefs') shared = { ...shared, ...data };
    else if (data === null) kept[kind].delete(id);
    else (kept[kind] as Map<string, typeof data>).set(id, data);
  }
  // A template that isn't here may only be late.
  const ended = new Set(changes.flatMap(({ kind, id, data }) => (kind === 'template' && data === null ? [id] : [])));
  const groups = [...kept.group.values()].map((group) =>
    group.templateId !== null && ended.has(group.templateId) ? { ...group, templateId: null } : group,
  );
  return {
    accounts: tidyAccounts({
      version: 1,
      streamers: [...kept.streamer.values()],
      groups,
      socials: [...kept.social.values()],
      watchGroups: [...kept.watchGroup.values()],
    }),
    templates: [...kept.template.values()],
    prefs: shared,
  };
}
