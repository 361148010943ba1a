import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';

test('each run learns how the one before it ended', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-marker-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  const { clearRunMarker, lastExit, markShutdown, readRunMarker } = await import('./run-marker.ts');
  const ends = [() => {}, markShutdown, clearRunMarker, () => {}].map((end) => {
    readRunMarker();
    expect(readFileSync(join(folder, 'running'), 'utf8')).toBe('running');
    end();
    return lastExit();
  });
  expect(ends).toEqual(['clean', 'unexpected', 'shutdown', 'clean']);
  clearRunMarker();
  expect(existsSync(join(folder, 'running'))).toBe(false);
  rmSync(folder, { recursive: true });
});
