import { execFile } from 'node:child_process';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, onTestFinished, test } from 'vitest';
import { type AccountService, startAccountService } from './server.ts';

async function testService(): Promise<AccountService> {
  const service = await startAccountService(mkdtempSync(join(tmpdir(), 'service-')));
  onTestFinished(service.stop);
  return service;
}

test('keeps what the relays are given, unless a test answers first', async () => {
  const service = await testService();
  const post = (path: string, body: string) => fetch(service.address + path, { method: 'POST', body });

  const envelope = `{"event_id":"${'1'.repeat(32)}"}\n{}`;
  expect((await post('/s', envelope)).ok).toBe(true);
  expect((await post('/s', '{"event_id":"../../session"}')).status).toBe(400);
  expect((await post('/p/batch/', '{"batch":[]}')).ok).toBe(true);
  service.script['POST /s'] = () => new Response(null, { status: 503 });
  expect((await post('/s', 'more')).status).toBe(503);
  expect(service.reports).toEqual({ crashes: [envelope], usage: [{ batch: [] }] });
});

const NOBODY = 65534;
const isRoot = process.getuid?.() === 0;

interface Caller {
  readonly path?: string;
  readonly host?: string;
  readonly origin?: string;
  readonly uid?: number;
}

test.each<[who: string, caller: Caller, status: number]>([
  ['its user', {}, 200],
  ['who knows only the port', { path: '/api/auth/get-session' }, 403],
  ['a site that took its name', { host: 'rebound.example.com' }, 403],
  ['the page of another site', { origin: 'https://example.com' }, 403],
  // Only root can play another user.
  ...(isRoot ? [['another user of the computer', { uid: NOBODY }, 403] satisfies [string, Caller, number]] : []),
])('%s is answered as they should be', async (_, caller, status) => {
  const { address } = await testService();
  const { host: ownHost, port, pathname } = new URL(address);
  const { path = `${pathname}/api/auth/get-session`, host = ownHost, origin = `http://${ownHost}`, ...as } = caller;
  const request = `GET ${path} HTTP/1.1\\r\\nHost: ${host}\\r\\nOrigin: ${origin}\\r\\n\\r\\n`;
  const ask = `exec 3<>/dev/tcp/127.0.0.1/${port}; printf '${request}' >&3; head -n 1 <&3`;
  const { stdout } = await promisify(execFile)('bash', ['-c', ask], { ...as, cwd: '/' });
  expect(stdout).toContain(` ${status} `);
});
