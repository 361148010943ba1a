import { createHash } from 'node:crypto';
import { mkdtempSync, readdirSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { openAccounts } from '../accounts/accounts.ts';
import { startAccountService } from '../server.ts';

const PNG = Buffer.from('89504e470d0a1a0a', 'hex');

/** A service with one signed-in user, whose requests `ask` makes. */
async function start(folder = mkdtempSync(join(tmpdir(), 'service-'))) {
  const accounts = await openAccounts(folder);
  const token = accounts.startSession(accounts.create({ provider: 'kick', name: 'Ana' }, 'ana'));
  await accounts.save();
  const open = async () => {
    const service = await startAccountService(folder);
    onTestFinished(service.stop);
    return (method: string, path: string, body?: BodyInit) =>
      fetch(service.address + path, { method, headers: { authorization: `Bearer ${token}` }, ...(body && { body }) });
  };
  return { folder, open };
}

const records = (count: number, given: object = {}) =>
  JSON.stringify({
    records: Array.from({ length: count }, (_, place) => {
      return { kind: 'streamer', id: `s${place}`, data: { place }, updatedAt: 1, ...given };
    }),
  });

test('the log keeps the newest of each item in the order of arrival, over restarts, until the account ends', async () => {
  const { folder, open } = await start();
  const first = await open();
  for (let push = 0; push < 2; push += 1) await first('POST', '/v1/sync', records(400));
  await first('POST', '/v1/sync', records(200, { kind: 'group', updatedAt: 0 }));
  await first('POST', '/v1/sync', records(1, { data: null }));

  const ask = await open();
  const page = async (after: number) => (await ask('GET', `/v1/sync?after=${after}`)).json();
  const head = await page(0);
  expect([head.records.length, head.records[0].id, head.more]).toEqual([500, 's1', true]);
  const tail = await page(head.seq);
  expect([tail.records.length, tail.records.at(-1), tail.more]).toMatchObject([100, { id: 's0', data: null }, false]);
  expect(await page(tail.seq)).toEqual({ records: [], seq: tail.seq, more: false });

  await ask('POST', '/v1/account/delete');
  expect(readdirSync(join(folder, 'accounts'))).toEqual([]);
  expect((await ask('GET', '/v1/sync')).status).toBe(401);
});

test('what breaks the rules is refused, and pictures are kept by what is in them', async () => {
  const ask = await (await start()).open();
  const broken = [records(501), records(1, { kind: 'note' }), records(1, { id: '../x' }), '{}', 'no JSON'];
  for (const body of [...broken, records(1, { data: 'x'.repeat(65_536) })]) {
    expect((await ask('POST', '/v1/sync', body)).status).toBe(400);
  }
  const digest = createHash('sha256').update(PNG).digest('hex');
  const image = `/v1/sync/images/${digest}`;
  expect((await ask('GET', image)).status).toBe(404);
  expect((await ask('PUT', image, 'something else')).status).toBe(400);
  expect((await ask('PUT', image, PNG)).status).toBe(200);
  expect(Buffer.from(await (await ask('GET', image)).arrayBuffer())).toEqual(PNG);
});
