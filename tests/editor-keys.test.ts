/*
 * Opens the interface with prepared answers in place of the main process and counts the calls to
 * saveProject to see which keys changed the project. The count is 1 after opening, so a key that
 * wrongly acts as a command shows up as an extra save.
 */
import { expect, test, vi } from 'vitest';
import { sampleClip, sampleProject, sampleText } from '../src/shared/project/samples.ts';
import { openInterface } from './interface.ts';

test('keys are commands, except for whoever types, moves a slider or reads a dialog', async () => {
  const project = sampleProject({ video: [sampleClip()], texts: [sampleText({ x: 50 })] });
  const { page, asked } = await openInterface(
    { getProject: project, saveProject: project, listTemplates: { version: 1, templates: [] }, missingMedia: [] },
    '#/editor',
  );
  const saved = async () => (await asked('saveProject')).map(([stored]) => stored as typeof project);
  const steps = (count: number) => vi.waitFor(async () => expect(await saved()).toHaveLength(count));
  await steps(1);

  await page.getByRole('button', { name: 'Send feedback' }).click();
  // The text ends in the letter that splits a clip further down, so a leak from the text field
  // would be saved.
  await page.getByRole('textbox').first().pressSequentially('yes, s');
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  const zoom = page.getByRole('slider', { name: 'Timeline zoom' });
  const before = await zoom.inputValue();
  await zoom.focus();
  await page.keyboard.press('ArrowRight');
  expect(await zoom.inputValue()).not.toBe(before);
  expect(await saved()).toHaveLength(1);

  await page.keyboard.press('s');
  await steps(2);
  await page.locator('.sv-block', { hasText: project.texts[0]?.text ?? '' }).click();
  await zoom.focus();
  await page.keyboard.press('Control+Shift+ArrowLeft');
  await steps(3);
  // The slider still has focus, yet this combination reaches the selected text and moves it from
  // 50 to 45.
  expect((await saved()).at(-1)?.texts[0]?.x).toBe(45);
});
