/*
 * Runs the usage queue against a local server that plays both the relay and the direct service,
 * told apart by their paths. The tests share one instance of the module, so its session id and
 * used keys carry over from one test to the next, and each test ends with the queue flushed.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { changeSettings, loadSettings } from '../core/settings.ts';
import { flushUsage, setUsageSessionId, trackUsage, trackUsageOnce } from './track-usage.ts';

interface Batch {
  readonly batch: { readonly event: string; readonly properties: Record<string, unknown> }[];
}

const folder = mkdtempSync(join(tmpdir(), 'strovia-usage-'));
const batches: { path: string | undefined; body: Batch }[] = [];
let relayStatus = 200;

const server = createServer(async (request, response) => {
  batches.push({ path: request.url, body: JSON.parse(await text(request)) });
  // Only the relay's answer can be varied; the direct path always succeeds.
  response.writeHead(request.url?.startsWith('/relay') ? relayStatus : 200).end();
});

beforeAll(async () => {
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.stubEnv('STROVIA_TELEMETRY', 'on');
  vi.stubEnv('STROVIA_RELAY', `${address}/relay`);
  vi.stubEnv('STROVIA_ANALYTICS_URL', `${address}/direct`);
  await loadSettings(join(folder, 'settings.json'), folder);
  // Just the timeouts are faked, so that the rest of the clock stays real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterAll(() => {
  server.close();
  rmSync(folder, { recursive: true });
});
beforeEach(() => {
  batches.length = 0;
  relayStatus = 200;
});

/**
 * While timers are faked, vi.waitFor moves them on by its interval at each check. Small steps keep
 * the wait from reaching the 5-second delay and sending a batch early.
 */
const sent = (count: number) => vi.waitFor(() => expect(batches).toHaveLength(count), { interval: 5 });
const names = () => batches.map(({ body }) => body.batch.map(({ event }) => event));

test('events leave 5 seconds after the last of them, or at once when there are ten', async () => {
  // Each event restarts the delay, so nine events spread over more than 5 seconds still leave
  // together.
  for (let n = 0; n < 9; n++) {
    vi.advanceTimersByTime(1000);
    trackUsage(`clip_${n}`, { platform: 'mine', seconds: 2 });
  }
  vi.advanceTimersByTime(4999);
  expect(batches).toEqual([]);
  vi.advanceTimersByTime(1);
  await sent(1);
  expect(batches[0]?.path).toBe('/relay/p/batch/');
  expect(batches[0]?.body.batch).toHaveLength(9);
  // The platform given with the event, 'mine', gives way to the real one.
  expect(batches[0]?.body.batch[0]).toMatchObject({
    event: 'clip_0',
    properties: { platform: process.platform, seconds: 2, distinct_id: expect.stringMatching(/^[0-9a-f-]{36}$/) },
  });

  // The tenth event sends the batch at once, and the eleventh waits for the flush below.
  for (let n = 0; n < 11; n++) trackUsage('tenth');
  await sent(2);
  expect(batches[1]?.body.batch).toHaveLength(10);
  flushUsage();
  await sent(3);
});

test('what the relay refuses goes to the service itself', async () => {
  relayStatus = 503;
  trackUsageOnce('stuck a', 'stuck');
  // The key was used already, so this call adds nothing and the batch holds two events.
  trackUsageOnce('stuck a', 'stuck');
  setUsageSessionId('recording');
  trackUsageOnce('stuck b', 'stuck');
  flushUsage();
  await sent(2);
  expect(batches.map(({ path }) => path)).toEqual(['/relay/p/batch/', '/direct/batch/']);
  // The session is fixed when an event is queued, not when it is sent, so the first one has none.
  expect(batches[1]?.body.batch.map(({ properties }) => properties.$session_id)).toEqual([undefined, 'recording']);
});

test('switching usage events off drops those that wait', async () => {
  trackUsage('before');
  await changeSettings({ analytics: false });
  // Flushing empties the queue even while events are off, so 'before' is lost instead of waiting
  // for the setting to return.
  flushUsage();
  trackUsage('while off');
  await changeSettings({ analytics: true });
  trackUsage('after');
  flushUsage();
  await sent(1);
  expect(names()).toEqual([['after']]);
});
