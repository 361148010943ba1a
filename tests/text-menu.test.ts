import { expect, test } from 'vitest';
import { startStrovia } from './strovia.ts';

test('text is cut and pasted with the mouse as if it were typed', async () => {
  const { page } = await startStrovia({ env: { STROVIA_SIGN_IN: 'ana' } });
  await page.evaluate(() => location.assign('#/settings'));
  const box = page.getByRole('searchbox');
  await box.fill('accent');
  const choose = async (name: string) => {
    await box.click({ button: 'right' });
    await page.getByRole('menuitem', { name }).click();
  };
  await choose('Select all');
  await choose('Cut');
  await expect.poll(() => box.inputValue()).toBe('');
  expect(await page.evaluate(() => strovia.clipboardText())).toBe('accent');
  await choose('Paste');
  await expect.poll(() => box.inputValue()).toBe('accent');
  await page.keyboard.press('Control+z');
  await expect.poll(() => box.inputValue()).toBe('');
});
