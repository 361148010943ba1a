import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

let folder = '';
let encoders: typeof import('./encoders.ts');

async function start() {
  vi.resetModules();
  const { loadSettings } = await import('../core/settings.ts');
  await loadSettings(join(folder, 'settings.json'), folder);
  encoders = await import('./encoders.ts');
}

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-encoders-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.stubEnv('STROVIA_BENCHMARK_SECONDS', '0.5');
  await start();
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

const stored = () => JSON.parse(readFileSync(join(folder, 'encoders.json'), 'utf8'));

test('each machine is measured once, and learns from its renders', async () => {
  await encoders.measureEncoders();
  const status = encoders.currentEncoderStatus();
  expect(status).toMatchObject({ state: 'done', measurements: { results: { libx264: { ok: true } } } });

  await encoders.noteEncoderSpeed('libx264', 4, 2);
  for (const seconds of [1, 2, 3, 4, 5, 6]) await encoders.noteEncoderSpeed('libx264', 10, seconds);
  expect(stored().real).toEqual({ libx264: [0.2, 0.3, 0.4, 0.5, 0.6] });

  await start();
  expect(encoders.currentEncoderStatus()).toEqual({ state: 'not-measured' });
  await encoders.measureEncoders();
  expect(encoders.currentEncoderStatus()).toEqual({ state: 'done', measurements: stored() });
  expect(await encoders.encoderChoiceNow()).toMatchObject({ report: { encoderChoice: 'auto' } });
});

test('a measurement that quitting cuts off says nothing about encoders', async () => {
  const measuring = encoders.measureEncoders();
  await vi.waitFor(() => expect(encoders.currentEncoderStatus().state).toBe('measuring'));
  encoders.stopMeasuringEncoders();
  await expect(measuring).rejects.toThrow();
  expect(encoders.currentEncoderStatus()).toEqual({ state: 'not-measured' });
  expect(() => stored()).toThrow('ENOENT');
});
