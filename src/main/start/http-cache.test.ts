import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';

test('a cache without a limit makes room once', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-cache-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  const { deleteOldCaches, setUpHttpCache } = await import('./http-cache.ts');
  mkdirSync(join(folder, 'Cache', 'deep'), { recursive: true });
  setUpHttpCache();
  expect(readdirSync(folder).sort()).toEqual([expect.stringMatching(/^Cache\.old-[0-9a-f-]{36}$/), 'http-cache.json']);
  expect(readFileSync(join(folder, 'http-cache.json'), 'utf8')).toBe('{"version":1}\n');

  mkdirSync(join(folder, 'Cache'));
  setUpHttpCache();
  await deleteOldCaches();
  expect(readdirSync(folder).sort()).toEqual(['Cache', 'http-cache.json']);
  rmSync(folder, { recursive: true });
});
