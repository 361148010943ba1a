import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { startStrovia } from './strovia.ts';

test('the language chosen before sign-in outlives a kill, and nothing else can be changed yet', async () => {
  const first = await startStrovia();
  const refused = await first.page.evaluate(async () => {
    await strovia.updateSettings({ language: 'tr' });
    return strovia.updateSettings({ theme: 'mono' }).catch((error: Error) => error.message);
  });
  expect(refused).toMatch(/giriş/);
  await first.kill();

  const { page, stop, userData } = await startStrovia({ userData: first.userData });
  expect(await page.evaluate(() => strovia.getSettings())).toMatchObject({ language: 'tr', theme: 'studio' });
  expect(existsSync(join(userData, 'running'))).toBe(true);
  expect(await stop()).toBe(0);
  expect(existsSync(join(userData, 'running'))).toBe(false);
});
