import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { changeSettings, loadSettings } from '../core/settings.ts';
import { logActivity } from './activity-log.ts';
import { reportCrash } from './crash-reports.ts';
import { sendSupportReport } from './support-report.ts';

const folder = mkdtempSync(join(tmpdir(), 'strovia-crash-'));
const posts: { path: string | undefined; event: Record<string, unknown> }[] = [];
let relayStatus = 200;

const server = createServer(async (request, response) => {
  const [, , event = ''] = (await text(request)).split('\n');
  posts.push({ path: request.url, event: JSON.parse(event) });
  response.writeHead(request.url === '/relay/s' ? relayStatus : 200).end();
});

beforeAll(async () => {
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  const { port } = server.address() as AddressInfo;
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.stubEnv('STROVIA_TELEMETRY', 'on');
  vi.stubEnv('STROVIA_RELAY', `http://127.0.0.1:${port}/relay`);
  vi.stubEnv('STROVIA_CRASH_DIRECT', `http://abc@127.0.0.1:${port}/7`);
  await loadSettings(join(folder, 'settings.json'), folder);
});
afterAll(() => {
  server.close();
  rmSync(folder, { recursive: true });
});
beforeEach(async () => {
  posts.length = 0;
  relayStatus = 200;
  await changeSettings({ crashReports: true });
});

test('a failure is reported once, without the names of files and folders', async () => {
  const cause = new TypeError('no such file /home/ana/b.mp4');
  for (let n = 0; n < 3; n++) await reportCrash(new Error('cannot open', { cause }));
  expect(posts).toHaveLength(1);
  expect(posts[0]?.event).toMatchObject({
    platform: 'node',
    exception: {
      values: [
        { type: 'TypeError', value: `no such file ${'*'.repeat(15)}` },
        { type: 'Error', value: 'cannot open' },
      ],
    },
  });
  const sent = JSON.stringify(posts);
  expect(sent).toContain('"filename":"app:///crash-reports.test.ts"');
  expect(sent).not.toContain(import.meta.dirname);
});

test.each([
  [503, ['/relay/s', '/api/7/envelope/?sentry_key=abc&sentry_version=7']],
  [400, ['/relay/s']],
])('an answer of %i from the relay leads to %j', async (status, paths) => {
  relayStatus = status;
  await reportCrash(new Error(`status ${status}`));
  expect(posts.map(({ path }) => path)).toEqual(paths);
});

test('a support report goes out whatever the settings say, and anew only after something has happened', async () => {
  await changeSettings({ crashReports: false });
  await reportCrash(new Error('kept'));
  expect(posts).toEqual([]);

  logActivity('before');
  const [first, same] = await Promise.all([sendSupportReport(), sendSupportReport()]);
  expect(first.code).toMatch(/^SV-[0-9A-F]{6}$/);
  expect(first.summary).toMatch(/^Strovia \S+\n.+ threads · \d+ GB RAM · .+\ninstall [0-9a-f-]{36}$/);
  expect(same).toBe(first);
  expect(posts).toHaveLength(1);
  expect(posts[0]?.event).toMatchObject({
    tags: { kind: 'support-report' },
    extra: { summary: first.summary, activity: [expect.stringContaining('before')] },
  });

  logActivity('after');
  relayStatus = 400;
  await expect(sendSupportReport()).rejects.toThrow('could not be sent');
  relayStatus = 200;
  expect((await sendSupportReport()).code).not.toBe(first.code);
});
