import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished, vi } from 'vitest';
import { type AccountService, startAccountService } from '../../../service/server.ts';
import type { AppWindow } from '../../platform/app-window.ts';
import type { UserEncryption } from '../../platform/desktop/user-encryption.ts';

const encryption: UserEncryption = {
  encrypt: (text) => Buffer.from(text).reverse(),
  decrypt: (bytes) => Buffer.from(bytes).reverse().toString(),
};

/** For tests: an account service of their own. */
export async function testService(folder = mkdtempSync(join(tmpdir(), 'service-'))): Promise<AccountService> {
  const service = await startAccountService(folder);
  onTestFinished(service.stop);
  return service;
}

interface Computer {
  /** Where an earlier start kept its data. */
  readonly folder?: string;
  /** Whether the system keeps secrets for its user. */
  readonly keepsSecrets?: boolean;
  /** The keyring answers after that: it asks for its password first. */
  readonly unlocked?: Promise<unknown>;
}

/** For tests: the sign-in as it starts with the application, and its user, who answers what the browser shows. */
export async function startComputer(service: AccountService, { folder, keepsSecrets = true, unlocked }: Computer = {}) {
  const userData = folder ?? mkdtempSync(join(tmpdir(), 'strovia-'));
  const pages: string[] = [];
  const events: [name: string, props: object][] = [];
  vi.resetModules();
  vi.stubEnv('STROVIA_USER_DATA', userData);
  vi.stubEnv('STROVIA_API_URL', service.address);
  vi.stubEnv('STROVIA_ACCESS_PUBLIC_KEY', service.accessKey);
  vi.doMock('../../platform/desktop/open-in-browser.ts', () => ({
    openInBrowser: (address: string) => pages.push(address),
  }));
  vi.doMock('../../platform/desktop/user-encryption.ts', () => ({
    userEncryption: async () => {
      await unlocked;
      return keepsSecrets ? encryption : null;
    },
  }));
  vi.doMock('../reports/track-usage.ts', async (original) => ({
    ...(await original<object>()),
    trackUsage: (name: string, props: object) => events.push([name, props]),
  }));

  const accounts = await import('../accounts/accounts-store.ts');
  await accounts.loadAccounts(userData);
  const { loadSettings } = await import('../core/settings.ts');
  await loadSettings(join(userData, 'settings.json'), userData);
  const { getSignInStatus, onSignInChange } = await import('./sign-in-status.ts');
  const { signInHandlers } = await import('./sign-in-handlers.ts');
  const session = await import('./session.ts');
  const { checkInNow } = await import('./check-in.ts');
  const { restoreSignIn } = await import('./restore-sign-in.ts');
  await restoreSignIn();

  const window = { bringToFront: vi.fn(async () => {}) } as Partial<AppWindow> as AppWindow;
  const nextPage = () => vi.waitFor(() => pages.shift() ?? Promise.reject(new Error('no page was opened')));
  const answer = async (name: string) => {
    const response = await fetch(await nextPage(), { method: 'POST', body: new URLSearchParams({ name }) });
    return response.text();
  };
  return {
    userData,
    window,
    events,
    accounts,
    session,
    checkInNow,
    onSignInChange,
    ask: signInHandlers,
    status: getSignInStatus,
    /** The addresses that the browser was asked to show and that nobody has looked at yet. */
    pages,
    /** The first of them, once there is one. */
    nextPage,
    /** Says on that page who the user is; answers what the browser shows in the end. */
    answer,
    signInAs: async (name: string) => {
      await signInHandlers.signIn('twitch', window);
      await answer(name);
      await vi.waitFor(() => {
        const status = getSignInStatus();
        if (status.state !== 'signed-in' || status.user.name !== name) throw new Error(JSON.stringify(status));
      });
    },
  };
}
