import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { startComputer, testService } from './stand-in-user.ts';

afterEach(() => vi.unstubAllEnvs());

const DAY = 24 * 60 * 60 * 1000;

/** What the next start finds. */
const stored = (userData: string) =>
  vi.waitFor(() => expect(readFileSync(join(userData, 'sign-in.json'), 'utf8')).toMatch(/encrypted/));

test('a session outlives a restart without the service, for a week', async () => {
  const service = await testService();
  const first = await startComputer(service);
  await first.signInAs('Ana');
  await vi.waitFor(() => expect(first.status()).toMatchObject({ logins: ['twitch'] }));
  const streamers = [{ id: 'luna', platform: 'twitch' as const, channel: 'luna', name: 'Luna' }];
  await first.accounts.commitAccounts({ ...first.accounts.accountsNow(), streamers });
  await stored(first.userData);
  expect(readFileSync(join(first.userData, 'sign-in.json'), 'utf8')).not.toMatch(/Ana/);

  await service.stop();
  const second = await startComputer(service, { folder: first.userData });
  expect(second.status()).toMatchObject({ state: 'signed-in', user: { name: 'Ana' }, logins: ['twitch'] });
  expect(second.session.isSignedIn()).toBe(true);
  expect(second.accounts.accountsNow()).toMatchObject({ streamers });

  vi.stubEnv('STROVIA_CLOCK_OFFSET_MS', String(7 * DAY));
  expect(second.session.isSignedIn()).toBe(false);
  const late = await startComputer(service, { folder: first.userData });
  expect(late.status()).toEqual({ state: 'signed-out' });
  expect(late.events).toEqual([['signed_out', { reason: 'lapsed' }]]);
  expect(late.accounts.accountsNow().streamers).toEqual([]);
});

test('a keyring that asks for its password first delays no start, and its session comes when it answers', async () => {
  const service = await testService();
  const { signInAs, userData } = await startComputer(service);
  await signInAs('Ana');
  await stored(userData);
  for (const [meanwhile, user] of [
    [null, 'Ana'],
    ['Ben', 'Ben'],
  ] as const) {
    let unlock = () => {};
    const unlocked = new Promise<void>((resolve) => {
      unlock = resolve;
    });
    const later = await startComputer(service, { folder: userData, unlocked });
    expect(later.status()).toEqual({ state: 'signed-out' });
    if (meanwhile) await later.signInAs(meanwhile);
    unlock();
    await vi.waitFor(() => expect(later.status()).toMatchObject({ user: { name: user }, logins: ['twitch'] }));
  }
});

test('a lapsed session is renewed at the start when the service answers', async () => {
  const service = await testService();
  const { signInAs, userData } = await startComputer(service);
  await signInAs('Ana');
  await stored(userData);
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 8 * DAY);
  // A start gives up after seconds, in which the service of a busy machine may not have answered.
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(new AbortController().signal);
  const later = await startComputer(service, { folder: userData });
  expect(later.status()).toMatchObject({ state: 'signed-in' });
  expect(later.session.isSignedIn()).toBe(true);
  vi.restoreAllMocks();
});

test('the service ends a session, and its troubles do not', async () => {
  const service = await testService();
  const { signInAs, status, checkInNow, events, session } = await startComputer(service);
  await signInAs('Ana');
  for (const status of [401, 503]) {
    service.script['GET /api/auth/get-session'] = () => new Response(null, { status });
    await checkInNow();
  }
  service.script['GET /api/auth/get-session'] = () => Response.json({ user: 'Ana' });
  await checkInNow();
  expect(session.isSignedIn()).toBe(true);

  service.script['GET /api/auth/get-session'] = () => Response.json(null);
  await checkInNow();
  expect(status()).toEqual({ state: 'signed-out' });
  expect(events).toEqual([['signed_out', { reason: 'session-gone' }]]);
});

test('without a keyring a session ends with the run, and the old file in plain text is read once', async () => {
  const service = await testService();
  const first = await startComputer(service);
  await first.signInAs('Ana');
  await vi.waitFor(() => expect(first.status()).toHaveProperty('logins'));
  const { userData } = first;
  const file = join(userData, 'sign-in.json');
  const session = first.session.heldSession();
  await first.session.saveSession(session);
  writeFileSync(file, JSON.stringify({ version: 1, plain: JSON.stringify(session) }));

  const second = await startComputer(service, { folder: userData, keepsSecrets: false });
  expect(second.status()).toMatchObject({ state: 'signed-in' });
  await vi.waitFor(() => expect(JSON.parse(readFileSync(file, 'utf8'))).toEqual({ version: 1 }));
  expect((await startComputer(service, { folder: userData })).status()).toEqual({ state: 'signed-out' });
});

test('a sign-out counts when nothing can be written, here and at the service', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const service = await testService();
  const { ask, window, signInAs, status, session, userData } = await startComputer(service);
  await signInAs('Ana');
  const token = session.sessionToken();
  await stored(userData);
  // No temporary file can take the place of a folder; another write may still have its own there.
  await vi.waitFor(() => mkdirSync(join(userData, 'sign-in.json.tmp')));

  await ask.signOut(window);
  expect(status()).toEqual({ state: 'signed-out' });
  expect((await startComputer(service, { folder: userData })).status()).toEqual({ state: 'signed-out' });
  const headers = { authorization: `Bearer ${token}` };
  expect(await (await fetch(`${service.address}/api/auth/get-session`, { headers })).json()).toBeNull();
  vi.restoreAllMocks();
});
