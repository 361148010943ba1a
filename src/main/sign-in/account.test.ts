import { afterEach, expect, test, vi } from 'vitest';
import { startComputer, testService } from './stand-in-user.ts';

afterEach(() => vi.unstubAllEnvs());

test('an account gets one username for good, and a free one is suggested', async () => {
  const service = await testService();
  const { ask, window, signInAs, status, events } = await startComputer(service);
  await signInAs('Ben');
  await ask.signInUsername('ana', window);
  await signInAs('Ana');
  expect(await ask.signInUsernameSuggestion(window)).toBe('Ana2');

  for (const [typed, error, reason] of [
    ['an', /3–24 letters/, 'invalid'],
    ['Strovia_', /own team/, 'reserved'],
    ['ANA', /already taken/, 'taken'],
  ] as const) {
    await ask.signInUsername(typed, window);
    expect(status()).toMatchObject({ error: expect.stringMatching(error), user: { username: null } });
    expect(status()).not.toHaveProperty('failed');
    expect(events.pop()).toEqual(['username_failed', { reason }]);
  }
  service.script['POST /v1/profile'] = () => new Response('?', { status: 500 });
  expect(await ask.signInUsername('anna', window)).toMatchObject({ failed: true });
  service.script['POST /v1/profile'] = () =>
    Response.json({ error: 'username_set', username: 'ana_clips' }, { status: 409 });
  const named = await ask.signInUsername('anna', window);
  expect(named).toMatchObject({ user: { username: 'ana_clips' } });
  expect(named).not.toHaveProperty('error');
});

test('a deleted account signs out here and lets its names go; a refusal changes nothing', async () => {
  const service = await testService();
  const { ask, window, signInAs, status, events } = await startComputer(service);
  expect(await ask.signInDeleteAccount(window)).toEqual({ ok: false, reason: 'unknown' });
  await signInAs('Ana');
  service.script['POST /v1/account/delete'] = () => new Response(null, { status: 403 });
  expect(await ask.signInDeleteAccount(window)).toEqual({ ok: false, reason: 'unknown' });
  expect(status()).toMatchObject({ state: 'signed-in' });
  delete service.script['POST /v1/account/delete'];
  expect(await ask.signInDeleteAccount(window)).toEqual({ ok: true });
  expect(status()).toEqual({ state: 'signed-out' });
  expect(events).toEqual([['signed_out', { reason: 'account-deleted' }]]);
});
