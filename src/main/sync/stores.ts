import { accountsNow, addAccountsListener, commitAccounts } from '../accounts/accounts-store.ts';
import { pushEvent } from '../core/push-event.ts';
import { changeSettings, currentSettings, onSettingsChange } from '../core/settings.ts';
import { onTemplatesChanged, saveTemplates, templatesNow } from '../templates/template-store.ts';
import type { Setup } from './records/items.ts';
import { pickSyncPrefs, type SyncPrefs } from './records/prefs.ts';

/** What the stores hold at this moment. After any wait it may be something else. */
export const currentSetup = (): Setup => ({
  accounts: accountsNow(),
  templates: templatesNow().templates,
  prefs: pickSyncPrefs(currentSettings()),
});

/** Documents that sync made, or found when it made others: hearing of them again is no reason to sync. */
const seen = new WeakSet<object>();
let isStoring = false;

/** Calls back when somebody else than sync has changed a document. */
export function onOwnChange(changed: () => void) {
  const hear = (document: object) => {
    if (!isStoring && !seen.has(document)) changed();
  };
  addAccountsListener(hear);
  onTemplatesChanged(hear);
  onSettingsChange(hear);
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

function changedPrefs(now: SyncPrefs, next: SyncPrefs): SyncPrefs {
  const changed = Object.entries(next).filter(([key, value]) => !isSame(now[key as keyof SyncPrefs], value));
  return Object.fromEntries(changed);
}

/** Hands a setup to its stores, all in this turn. The promise settles once it is on disk, and fails when it isn't. */
export function storeSetup(next: Setup): Promise<void> {
  const now = currentSetup();
  const prefs = changedPrefs(now.prefs, next.prefs);
  const changed = {
    accounts: !isSame(now.accounts, next.accounts),
    templates: !isSame(now.templates, next.templates),
    settings: Object.keys(prefs).length > 0,
  };
  const templates = { version: 1 as const, templates: [...next.templates] };
  // A document that can't be written is taken back to the one before it.
  const note = () => {
    for (const document of [accountsNow(), currentSettings(), templates]) seen.add(document);
  };
  note();
  isStoring = true;
  const writes = [
    changed.accounts && commitAccounts(next.accounts),
    changed.templates && saveTemplates(templates),
    changed.settings && changeSettings(prefs),
  ];
  isStoring = false;
  note();
  return finish(writes, changed);
}

async function finish(writes: readonly unknown[], changed: Parameters<typeof pushEvent<'syncSynced'>>[1]) {
  const results = await Promise.allSettled(writes);
  const failed = results.find((result) => result.status === 'rejected');
  if (failed) throw failed.reason;
  if (Object.values(changed).includes(true)) pushEvent('syncSynced', changed);
}
