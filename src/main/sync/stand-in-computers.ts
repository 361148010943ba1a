import type { AccountService } from '../../../service/server.ts';
import type { AccountsDocument, Streamer } from '../../shared/accounts/accounts-document.ts';
import type { Template } from '../../shared/templates/template.ts';
import { startComputer } from '../sign-in/stand-in-user.ts';

export const sampleStreamer = (id: string, given: Partial<Streamer> = {}): Streamer => ({
  ...{ id, platform: 'twitch', channel: id, name: id, favourite: false },
  ...given,
});

/** Adds a group with one account. */
export const withGroup =
  (id: string, templateId: string | null = null) =>
  ({ groups, socials }: AccountsDocument) => ({
    groups: [...groups, { id, name: id, streamerIds: [], templateId, namePattern: '{clip}', fileNumber: 0 }],
    socials: [...socials, { id: `${id}-x`, platform: 'x' as const, handle: id, groupId: id }],
  });

/** For tests: a computer with sync as it stands after a start, which runs when it is told to. */
export async function startSyncedComputer(service: AccountService, user: string, folder?: string) {
  const { userData, accounts, signInAs, ask, session } = await startComputer(service, { ...(folder && { folder }) });
  const settings = await import('../core/settings.ts');
  const templates = await import('../templates/template-store.ts');
  const { currentSetup } = await import('./stores.ts');
  const { runSync } = await import('./run-sync.ts');
  const { chooseSync, withdrawSyncQuestion } = await import('./sync-choice.ts');
  const { getSyncStatus } = await import('./sync-status.ts');
  const { loadSyncState, syncState } = await import('./sync-state.ts');
  const { expectLostItems } = await import('./after-damage.ts');
  await Promise.all([loadSyncState(), templates.loadTemplates()]);
  await expectLostItems();
  if (!folder) await signInAs(user);
  return {
    userData,
    ask,
    signInAs,
    sync: runSync,
    status: getSyncStatus,
    choose: chooseSync,
    withdraw: withdrawSyncQuestion,
    token: session.sessionToken,
    state: syncState,
    setup: currentSetup,
    changeSettings: settings.changeSettings,
    changeAccounts: (edit: (accounts: AccountsDocument) => Partial<AccountsDocument>) =>
      accounts.commitAccounts({ ...accounts.accountsNow(), ...edit(accounts.accountsNow()) }),
    changeTemplates: (edit: (templates: readonly Template[]) => Template[]) =>
      templates.saveTemplates({ version: 1, templates: edit(templates.templatesNow().templates) }),
  };
}
export type SyncedComputer = Awaited<ReturnType<typeof startSyncedComputer>>;
