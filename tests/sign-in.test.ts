import { expect, test } from 'vitest';
import { startStrovia } from './strovia.ts';

test('work on the screens behind the sign-in begins there', async () => {
  const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
  const seen = await page.evaluate(async () => ({
    status: await strovia.signInStatus(),
    settings: await strovia.updateSettings({ theme: 'mono' }),
  }));
  expect(seen).toMatchObject({
    status: { state: 'signed-in', user: { username: 'ana' } },
    settings: { setupDone: true, theme: 'mono' },
  });
});
