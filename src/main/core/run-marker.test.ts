import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';

test('each run learns how the one before it ended', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-marker-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  const { clearRunMarker, keepRunMarker, lastExit, markShutdown, readRunMarker } = await import('./run-marker.ts');
  const quitWithoutWish = () => {
    keepRunMarker();
    clearRunMarker();
  };
  const ends = [() => {}, markShutdown, clearRunMarker, quitWithoutWish, clearRunMarker].map((end) => {
    readRunMarker();
    expect(readFileSync(join(folder, 'running'), 'utf8')).toBe('running');
    end();
    return lastExit();
  });
  expect(ends).toEqual(['clean', 'unexpected', 'shutdown', 'clean', 'unexpected']);
  expect(existsSync(join(folder, 'running'))).toBe(false);
  rmSync(folder, { recursive: true });
});
