/*
 * Checks how requests are repeated, refused and counted, through the real API functions and
 * requester against a scripted service. The sleep between tries is replaced by one that returns at
 * once and notes its length, so the tests can compare whole series of pauses without waiting for
 * them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import { testService } from '../../sign-in/stand-in-user.ts';
import { createHighlightsApi, createNotAClipApi } from './highlights-api.ts';
import { ServiceRefusedError, ServiceUnreachableError, SignedOutError } from './service-errors.ts';
import { createServiceRequester } from './service-requester.ts';

const KEY = 'twitch:1' as HighlightsKey;

const slept: number[] = [];
// The rest of the module stays real; only `setTimeout` is replaced. Pauses are noted in seconds,
// so 1000 ms shows up as 1.
vi.mock('node:timers/promises', async (original) => ({
  ...(await original<object>()),
  setTimeout: async (ms: number) => void slept.push(ms / 1000),
}));
afterEach(() => {
  // Emptied in place, because the mock pushes into this very array.
  slept.length = 0;
  vi.unstubAllEnvs();
});

async function client(token: string | null = 'a token') {
  const service = await testService();
  vi.stubEnv('STROVIA_API_URL', service.address);
  const requester = createServiceRequester({ token: () => token });
  return { service, api: createHighlightsApi(requester), marks: createNotAClipApi(requester) };
}
const { signal } = new AbortController();
const refusal = (status: number, error = '', headers = {}) => Response.json({ error }, { status, headers });

// Seven pauses mean eight tries before the service counts as unreachable. A `Retry-After` of 120 s
// is cut to 60 s. A date there becomes NaN, which isn't above 0, so the usual pauses apply. A full
// disk is a 500 that isn't tried again, and neither are 404 and 401.
test.each([
  ['is down for long', () => refusal(500), [1, 2, 5, 10, 20, 30, 30], ServiceUnreachableError],
  [
    'is busy for two minutes',
    () => refusal(503, '', { 'Retry-After': '120' }),
    Array(7).fill(60),
    ServiceUnreachableError,
  ],
  [
    'names a date',
    () => refusal(429, '', { 'Retry-After': 'Fri, 01 Jan 2027' }),
    [1, 2, 5, 10, 20, 30, 30],
    ServiceUnreachableError,
  ],
  ['has a full disk', () => refusal(500, 'disk_full'), [], ServiceRefusedError],
  ['refuses', () => refusal(404), [], ServiceRefusedError],
  ['knows no such session', () => refusal(401), [], SignedOutError],
])('a service that %s', async (_, answer, waits, error) => {
  const { service, api } = await client();
  service.script['GET /v1/highlights/allowance'] = answer;
  await expect(api.allowance(signal)).rejects.toBeInstanceOf(error);
  expect(slept).toEqual(waits);
});

test('an upload is built anew for each try, and counts once it has arrived', async () => {
  const { service, api } = await client();
  const sizes: number[] = [];
  service.script[`PUT /v1/highlights/${KEY}/pictures`] = async (request) => {
    const form = await request.formData();
    // Reading the whole form on each try shows that the second one carries its full body again.
    sizes.push((form.get('pictures') as File).size);
    expect(JSON.parse(String(form.get('meta')))).toEqual({
      pictures: [
        { time: 5, bytes: 3 },
        { time: 9, bytes: 2 },
      ],
    });
    // The first try has just pushed its size, so a length of 1 means that it is refused and the
    // second one accepted.
    return sizes.length === 1 ? refusal(500) : new Response();
  };
  // Gives 3 bytes for time 5 and 2 bytes for time 9, joined to a file of 5.
  const pictures = [3, 2].map((bytes, place) => ({ time: 5 + 4 * place, bytes: new Uint8Array(bytes) }));
  await api.putPictures(KEY, pictures, signal);
  // Both tries carried 5 bytes, but only the one that arrived is counted: 5, not 10.
  expect([sizes, api.sent()]).toEqual([[5, 5], 5]);
});

test('some refusals are answers', async () => {
  const { service, api, marks } = await client();
  const path = `/v1/highlights/${KEY}`;
  service.script[`POST ${path}/captions`] = () => refusal(400, 'picture_needed');
  service.script[`POST ${path}/hand-back`] = () => refusal(404);
  // A 429 would normally be tried again; the single call below shows that the mark's own `refused`
  // ends it.
  const told = vi.fn(() => refusal(429));
  service.script[`PUT ${path}/not-a-clip`] = told;
  expect(await api.askCaption(KEY, { highlight: 0, style: 'short' }, null, signal)).toBe('picture_needed');
  expect(await api.handBack(KEY, 'tools', signal)).toEqual({ answer: 'none', because: 'nobody' });
  await marks.set(KEY, { start: 1, end: 2, reason: null, comment: null });
  expect(told).toHaveBeenCalledTimes(1);
});

test('without a session nothing is asked', async () => {
  const { service, api } = await client(null);
  const asked = vi.fn();
  service.script['GET /v1/highlights/allowance'] = asked;
  await expect(api.allowance(signal)).rejects.toBeInstanceOf(SignedOutError);
  // The session is looked at before the request goes out, so the service hears nothing.
  expect(asked).not.toHaveBeenCalled();
});
