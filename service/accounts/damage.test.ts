/*
 * Checks what opening the key and the accounts does when their files are cut short, gone or
 * impossible to read. Two of the tests fill a fresh temporary folder, spoil a file in it and open
 * it again as a restart would. The other puts a folder in the key's place.
 */
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import { openAccessKey } from './access-key.ts';
import { openAccounts } from './accounts.ts';

let folder = '';
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'service-'));
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

test.each(['', 'half a k', null])('a key file with %j gives a new key, which stays', async (text) => {
  const file = join(folder, 'access-key.pem');
  const first = await openAccessKey(folder);
  if (text === null) rmSync(file);
  else writeFileSync(file, text);
  const second = await openAccessKey(folder);
  expect(second.publicKey).not.toBe(first.publicKey);
  expect((await openAccessKey(folder)).publicKey).toBe(second.publicKey);
  expect(statSync(file).mode & 0o777).toBe(0o600);
});

// Reading a folder fails with EISDIR, not ENOENT, so readKey passes the error on instead of
// answering null, and no new key replaces the old one.
test('a key that cannot be read is not given up', async () => {
  mkdirSync(join(folder, 'access-key.pem'));
  await expect(openAccessKey(folder)).rejects.toThrow('EISDIR');
});

test.each(['{"accounts": [', '{"version": 2}', null])(
  'with %j for its accounts the service knows everybody',
  async (text) => {
    const file = join(folder, 'accounts.json');
    const login = { provider: 'kick', name: 'Ana' } as const;
    const accounts = await openAccounts(folder);
    const ana = accounts.create(login, 'ana');
    await accounts.save();
    // Without the copies, the next opening has to write them again from the document, before that
    // is spoiled too.
    rmSync(join(folder, 'accounts'), { recursive: true });
    await openAccounts(folder);
    if (text === null) rmSync(file);
    else writeFileSync(file, text);

    const again = await openAccounts(folder);
    expect(again.holderOf(login)).toEqual(ana);
    // A removed document leaves nothing to set aside, so false is expected there.
    expect(existsSync(`${file}.damaged`) && readFileSync(`${file}.damaged`, 'utf8')).toBe(text ?? false);
  },
);
