import { mkdirSync, rmdirSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { escapeHtml } from '../../shared/escape-html.ts';
import { startComputer, testService } from './stand-in-user.ts';

afterEach(() => vi.unstubAllEnvs());

const queryOf = (page: string) => Object.fromEntries(new URL(page).searchParams);
const callbackOf = ({ port = '', state = '' }, answer: Record<string, string>) =>
  `http://127.0.0.1:${port}/callback?${new URLSearchParams({ state, ...answer })}`;

test('only the browser that was asked can answer, and only the newest question counts', async () => {
  const service = await testService();
  const { ask, window, nextPage, status, events } = await startComputer(service);
  await ask.signIn('google', window);
  const first = queryOf(await nextPage());
  await ask.signIn('discord', window);
  expect(status()).toEqual({ state: 'waiting', provider: 'discord' });
  await expect(fetch(callbackOf(first, { code: 'x' }))).rejects.toThrow();

  const second = queryOf(await nextPage());
  expect(second).toMatchObject({ provider: 'discord', challenge: expect.stringMatching(/^[\w-]{43}$/) });
  expect(second).not.toHaveProperty('switch');
  expect((await fetch(callbackOf({ ...second, state: first.state ?? '' }, { code: 'x' }))).status).toBe(404);
  expect((await fetch(`http://127.0.0.1:${second.port}/favicon.ico`)).status).toBe(404);
  expect(status()).toEqual({ state: 'waiting', provider: 'discord' });

  const page = await (await fetch(callbackOf(second, { error: 'access_denied' }))).text();
  expect(page).toMatch(/Sign-in was cancelled\./);
  await vi.waitFor(() => expect(status()).toEqual({ state: 'signed-out', error: 'Sign-in was cancelled.' }));
  expect(window.bringToFront).toHaveBeenCalled();
  expect(events).toEqual([['sign_in_failed', { provider: 'discord', switching: false, reason: 'access_denied' }]]);
});

test('a browser that never comes back is waited for for ten minutes', async () => {
  const service = await testService();
  const { ask, window, nextPage, status, events } = await startComputer(service);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await ask.signIn('kick', window);
  vi.advanceTimersByTime(10 * 60_000 - 1);
  expect(status()).toMatchObject({ state: 'waiting' });
  vi.advanceTimersByTime(1);
  expect(status()).toMatchObject({ state: 'signed-out', failed: true });
  expect(events).toEqual([['sign_in_failed', { provider: 'kick', switching: false, reason: 'timeout' }]]);
  vi.useRealTimers();
  await expect(fetch(callbackOf(queryOf(await nextPage()), { code: 'x' }))).rejects.toThrow();
});

test('a sign-in whose service cannot start says so, and tries to start it again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { ask, window, status, events, signInAs, userData } = await startComputer(await testService());
  vi.stubEnv('STROVIA_API_URL', '');
  vi.stubEnv('STROVIA_ACCESS_PUBLIC_KEY', '');
  const key = join(userData, 'account-service', 'access-key.pem');
  mkdirSync(key, { recursive: true });
  await ask.signIn('twitch', window);
  expect(status()).toEqual({ state: 'signed-out', error: "Sign-in didn't finish. Try again.", failed: true });
  expect(events).toEqual([['sign_in_failed', { provider: 'twitch', reason: 'failed', failure: 'unknown' }]]);
  rmdirSync(key);
  await signInAs('Ana');
  vi.restoreAllMocks();
});

test('a sign-in that is cancelled at the last moment leaves no session behind', async () => {
  const service = await testService();
  const { ask, window, answer, status } = await startComputer(service);
  let token = '';
  const cancelled = new Promise<void>((resolve) => {
    service.script['GET /v1/access'] = async ({ headers }) => {
      token = headers.get('authorization') ?? '';
      await ask.signInCancel(window);
      resolve();
      return undefined;
    };
  });
  await ask.signIn('twitch', window);
  await answer('Ana');
  await cancelled;
  const headers = () => ({ headers: { authorization: token } });
  await vi.waitFor(async () =>
    expect(await (await fetch(`${service.address}/api/auth/get-session`, headers())).json()).toBeNull(),
  );
  expect(status()).toEqual({ state: 'signed-out' });
});

test('a sign-in without a sound proof fails, and can be tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const service = await testService();
  const { ask, window, answer, status, events } = await startComputer(service);
  service.script['GET /v1/access'] = () => Response.json({ proof: `e30.${'A'.repeat(86)}` });
  await ask.signIn('twitch', window);
  expect(await answer('Ana')).toContain(escapeHtml("Sign-in didn't finish. Try again."));
  await vi.waitFor(() =>
    expect(status()).toEqual({ state: 'signed-out', error: "Sign-in didn't finish. Try again.", failed: true }),
  );
  expect(events).toEqual([['sign_in_failed', { provider: 'twitch', reason: 'failed', failure: 'unknown' }]]);
  vi.restoreAllMocks();
});

test('a login of another account moves here with what linking has found out, without the browser', async () => {
  const service = await testService();
  const { ask, window, answer, status, signInAs } = await startComputer(service);
  await signInAs('Ben');
  await ask.signInUsername('ben', window);
  await ask.signInLink('kick', window);
  expect(status()).toMatchObject({ linking: 'kick' });
  expect(await answer('Benny')).toMatch(/Linked to your Strovia account/);
  await vi.waitFor(() => expect(status()).toMatchObject({ logins: ['twitch', 'kick'] }));
  expect(status()).not.toHaveProperty('linking');

  await signInAs('Ana');
  await ask.signInLink('kick', window);
  const error = 'That Kick login is already on @ben’s account.';
  expect(await answer('Benny')).toContain(error);
  await vi.waitFor(() => expect(status()).toMatchObject({ error, linkConflict: 'kick' }));
  await ask.signInTransfer('kick', window);
  expect(status()).toMatchObject({ user: { name: 'Ana' }, logins: ['twitch', 'kick'] });
  expect(status()).not.toHaveProperty('linkConflict');
});

test("a move through the browser waits for the user's word, over check-ins", async () => {
  const service = await testService();
  const { ask, window, answer, status, signInAs, checkInNow } = await startComputer(service);
  await signInAs('Ben');
  await ask.signInLink('kick', window);
  await answer('Benny');
  await vi.waitFor(() => expect(status()).toMatchObject({ logins: ['twitch', 'kick'] }));
  await signInAs('Ana');
  await ask.signInLink('kick', window);
  await answer('Benny');
  await vi.waitFor(() => expect(status()).toMatchObject({ linkConflict: 'kick' }));

  service.script['POST /desktop/transfer/confirm'] = () => Response.json({ error: 'invalid_grant' }, { status: 400 });
  await ask.signInTransfer('kick', window);
  delete service.script['POST /desktop/transfer/confirm'];
  expect(await answer('Benny')).toMatch(/Return to Strovia to confirm/);
  await vi.waitFor(() => expect(status()).toMatchObject({ transfer: 'kick' }));
  await checkInNow();
  expect(status()).toMatchObject({ transfer: 'kick', logins: ['twitch'] });
  await ask.signInTransferConfirm(window);
  expect(status()).toMatchObject({ logins: ['twitch', 'kick'] });
  expect(status()).not.toHaveProperty('transfer');
});

test("the only login of an account stays where it is, and whoever wants that one's follows is told", async () => {
  const service = await testService();
  const { ask, window, answer, status, signInAs } = await startComputer(service);
  await ask.signIn('kick', window);
  await answer('Benny');
  await vi.waitFor(() => expect(status()).toMatchObject({ state: 'signed-in' }));
  await signInAs('Ana');
  const told = vi.fn();
  const { onLoginLinkedElsewhere } = await import('./link-login.ts');
  onLoginLinkedElsewhere(told);
  await ask.signInLink('kick', window);
  await answer('Benny');
  await vi.waitFor(() => expect(status()).toMatchObject({ error: expect.stringMatching(/only login, so/) }));
  expect(status()).not.toHaveProperty('linkConflict');
  expect(told).toHaveBeenCalledWith('kick', null, false);
});

test("a page that is not the service's own is never opened", async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const service = await testService();
  const { ask, window, pages, status, signInAs } = await startComputer(service);
  await signInAs('Ana');
  service.script['POST /desktop/link'] = () => Response.json({ url: 'file:///etc/passwd' });
  await ask.signInLink('google', window);
  expect(status()).toMatchObject({ error: "Linking didn't finish. Try again.", failed: true });
  expect(pages).toEqual([]);
  vi.restoreAllMocks();
});
