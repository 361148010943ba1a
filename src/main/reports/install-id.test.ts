/*
 * Checks in a temporary folder that the id is stored, reused, and replaced once the file holds
 * something else.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';

test('a copy keeps its id, and gets a new one only when the old is no id', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-id-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  // Imported after the stub, so that the module cannot see another folder while it loads.
  const { readInstallId } = await import('./install-id.ts');
  const id = readInstallId();
  expect(id).toMatch(/^[0-9a-f-]{36}$/);
  expect(readFileSync(join(folder, 'install-id'), 'utf8')).toBe(id);
  expect(readInstallId()).toBe(id);
  writeFileSync(join(folder, 'install-id'), 'somebody');
  expect(readInstallId()).not.toBe(id);
  rmSync(folder, { recursive: true });
});
