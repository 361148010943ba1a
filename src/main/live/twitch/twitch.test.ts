import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { FollowedChannels } from '../../../shared/live/followed-channels.ts';
import { startComputer, testService } from '../../sign-in/stand-in-user.ts';

/** Twitch itself: the follows of user 7, and tokens that begin with "good". */
const twitch = { follows: 1050, scopes: ['user:read:follows'], refusedCounts: 1, ended: false, asked: [] as string[] };

async function answerTwitch(address: string, { headers, body }: RequestInit = {}): Promise<Response> {
  const { host, pathname, searchParams } = new URL(address);
  twitch.asked.push(pathname);
  const authorization = new Headers(headers).get('authorization') ?? '';
  if (host === 'gql.twitch.tv') {
    const logins: string[] = JSON.parse(/\[.*\]/.exec(JSON.parse(String(body)).query)?.[0] ?? '');
    if (twitch.asked.filter((path) => path === pathname).length > twitch.refusedCounts) {
      return new Response(null, { status: 503 });
    }
    return Response.json({
      data: { users: logins.map((login) => ({ login, followers: { totalCount: 5 }, stream: {} })) },
    });
  }
  if (twitch.ended || !/ good/.test(authorization)) return new Response(null, { status: 401 });
  if (host === 'id.twitch.tv') return Response.json({ login: 'luna', user_id: '7', scopes: twitch.scopes });
  if (pathname === '/helix/users') {
    const [login] = searchParams.getAll('login');
    return Response.json({ data: [{ login, profile_image_url: `https://pictures.test/${login}` }] });
  }
  const start = Number(searchParams.get('after') ?? 0);
  const data = Array.from({ length: Math.min(100, twitch.follows - start) }, (_, index) => ({
    broadcaster_login: `C${start + index}`,
    broadcaster_name: '',
  }));
  const next = start + 100;
  return Response.json({ data, pagination: next < twitch.follows ? { cursor: `${next}` } : {} });
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const own = fetch;
  vi.stubGlobal('fetch', (address: string | URL, init?: RequestInit) =>
    String(address).includes('twitch.tv') ? answerTwitch(String(address), init) : own(address, init),
  );
  Object.assign(twitch, { follows: 1050, scopes: ['user:read:follows'], refusedCounts: 1, ended: false, asked: [] });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
});

async function startWithTwitch() {
  const service = await testService();
  const tokens: object[] = [];
  service.script['GET /v1/twitch'] = () => {
    const next = tokens.length > 1 ? tokens.shift() : tokens[0];
    return next ? Response.json(next) : new Response(null, { status: 404 });
  };
  const computer = await startComputer(service);
  const connection = await import('./twitch-connection.ts');
  const { restoreTwitchConnection } = await import('./restore-twitch.ts');
  await restoreTwitchConnection();
  return { ...computer, tokens, connection, service };
}
const token = (changes = {}) => ({ token: 'good', clientId: 'id', expiresAt: Date.now() + 3_600_000, ...changes });

test('the connection comes with the sign-in and goes with its user', async () => {
  const { connection, signInAs, tokens, ask, window } = await startWithTwitch();
  expect(connection.currentTwitchStatus()).toEqual({ state: 'signed-out' });
  tokens.push(token());
  await signInAs('Luna');
  const status = { state: 'signed-in', login: 'luna', viaSignIn: true };
  await vi.waitFor(() => expect(connection.currentTwitchStatus()).toEqual(status));
  expect(await connection.twitchAccessToken()).toBe('good');
  tokens.push(token({ token: 'good-2' }));
  tokens.shift();
  expect(await connection.twitchAccessToken(true)).toBe('good-2');

  await ask.signOut(window);
  await vi.waitFor(() => expect(connection.currentTwitchStatus()).toEqual({ state: 'signed-out' }));
  expect(await connection.twitchAccessToken()).toBeNull();
});

test('a login of another account may only import whom it follows', async () => {
  const { connection, signInAs, tokens } = await startWithTwitch();
  tokens.push(token({ importOnly: true }));
  await signInAs('Ana');
  await vi.waitFor(() =>
    expect(connection.currentTwitchStatus()).toEqual({
      state: 'import-only',
      login: 'luna',
      owner: null,
      movable: false,
    }),
  );
  expect(await connection.twitchAccessToken()).toBeNull();
  const { twitchFollows } = await import('./read-follows.ts');
  expect(await twitchFollows()).toMatchObject({ ok: true });
  tokens.splice(0, 1, token({ importOnly: true, token: 'good-2', expiresAt: Date.now() + 30_000 }));
  await connection.twitchAccessToken(true);
  tokens.splice(0, 1, token({ importOnly: true, token: 'good-3' }));
  expect(await twitchFollows()).toMatchObject({ ok: true });
  expect(connection.importOnlyToken()).toMatchObject({ token: 'good-3' });
});

test('whoever had no luck with the first request is connected a minute later', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { connection, signInAs, tokens, service } = await startWithTwitch();
  const answer = service.script['GET /v1/twitch'];
  service.script['GET /v1/twitch'] = () => new Response(null, { status: 503 });
  tokens.push(token());
  await signInAs('Luna');
  await vi.waitFor(() =>
    expect(console.warn).toHaveBeenCalledWith(expect.stringMatching('[twitch]'), expect.any(Error)),
  );
  if (answer) service.script['GET /v1/twitch'] = answer;
  vi.advanceTimersByTime(60_000);
  vi.useRealTimers();
  await vi.waitFor(() => expect(connection.hasTwitchConnection()).toBe(true));
});

test('when a token has ended and nobody has a new one, Twitch is asked without', async () => {
  const { connection, signInAs, tokens, service } = await startWithTwitch();
  tokens.push(token());
  await signInAs('Luna');
  await vi.waitFor(() => expect(connection.hasTwitchConnection()).toBe(true));
  service.script['GET /v1/twitch'] = () => new Response(null, { status: 503 });
  Object.assign(twitch, { ended: true, refusedCounts: 9 });
  const { lookUpTwitch } = await import('../status/look-up-twitch.ts');
  expect((await lookUpTwitch(['luna'])).get('luna')).toMatchObject({ live: true });
});

test('the follows are read as far as Twitch tells them', async () => {
  const { signInAs, tokens, connection } = await startWithTwitch();
  const { twitchFollows } = await import('./read-follows.ts');
  const read = async () => {
    twitch.asked = [];
    return twitchFollows();
  };
  expect(await read()).toEqual({ ok: false, reason: 'signed-out' });
  tokens.push(token());
  await signInAs('Luna');
  await vi.waitFor(() => expect(connection.hasTwitchConnection()).toBe(true));

  const answer = (await read()) as Extract<FollowedChannels, { ok: true }>;
  expect(answer.channels).toHaveLength(1000);
  expect(answer.channels[0]).toEqual({
    channel: 'c0',
    name: 'C0',
    followedAt: null,
    avatarUrl: 'https://pictures.test/c0',
    followers: 5,
  });
  // Twitch refused the second hundred of numbers.
  expect(answer.channels[100]).toMatchObject({ followers: null });

  twitch.scopes = [];
  expect(await read()).toEqual({ ok: false, reason: 'reconnect' });
  expect(new Set(twitch.asked)).toEqual(new Set(['/oauth2/validate']));
});
