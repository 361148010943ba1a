import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { startAccountService } from './server.ts';

test('keeps what the relays are given, unless a test answers first', async () => {
  const service = await startAccountService(mkdtempSync(join(tmpdir(), 'service-')));
  onTestFinished(service.stop);
  const post = (path: string, body: string) => fetch(service.address + path, { method: 'POST', body });

  const envelope = `{"event_id":"${'1'.repeat(32)}"}\n{}`;
  expect((await post('/s', envelope)).ok).toBe(true);
  expect((await post('/s', '{"event_id":"../../session"}')).status).toBe(400);
  expect((await post('/p/batch/', '{"batch":[]}')).ok).toBe(true);
  service.script['POST /s'] = () => new Response(null, { status: 503 });
  expect((await post('/s', 'more')).status).toBe(503);
  expect(service.reports).toEqual({ crashes: [envelope], usage: [{ batch: [] }] });
});
