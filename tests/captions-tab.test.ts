import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { Project } from '../src/shared/project/document.ts';
import { captionAt } from '../src/shared/project/queries.ts';
import { HEARING, makeSpokenVideo, placeModels } from './hearing/spoken.ts';
import { newProject } from './new-project.ts';
import { freshUserData, startStrovia } from './strovia.ts';

const SENTENCES = 'Welcome back to the stream everyone. Today we play a new game. It is very hard. What happens next.';

test('spoken words become captions that can be corrected, grouped and cut, and stay on what is heard', async () => {
  const userData = await freshUserData();
  await placeModels(userData);
  const path = await makeSpokenVideo(join(userData, 'spoken.mp4'), SENTENCES);
  const { page } = await startStrovia({ userData, env: { STROVIA_SIGN_IN: 'ana', STROVIA_WHISPER: HEARING } });
  const { id } = await newProject(page, [path]);
  await page.evaluate(() => location.assign('#/editor'));
  const stored = (): Project => JSON.parse(readFileSync(join(userData, 'projects', `${id}.json`), 'utf8'));
  const texts = () => stored().captions.map(({ text }) => text.replace('\n', ' '));
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const reset = async () => {
    await press('Reset captions');
    await page.getByRole('dialog').getByRole('button', { name: 'Reset captions' }).click();
  };
  await page.getByRole('tab', { name: 'Captions' }).click();

  // Somebody types a caption while it hears.
  await press('Generate captions');
  await page.keyboard.press('c');
  await page.getByLabel('Caption 1').and(page.locator(':focus')).waitFor();
  await page.keyboard.type('Mine');
  await page.getByRole('alert').getByText('Your edit changed. Generate captions again.').waitFor();
  await page.keyboard.press('Enter');
  await vi.waitFor(() => expect(texts()).toEqual(['Mine']));
  await page.keyboard.press('k');

  // What was heard is there at once.
  const labels = await page.evaluateHandle(() => {
    const seen: string[] = [];
    const look = () => {
      const shown = document.querySelector<HTMLElement>('.sv-captions-progress > p')?.textContent ?? '';
      if (shown !== seen.at(-1)) seen.push(shown);
    };
    new MutationObserver(look).observe(document.body, { subtree: true, childList: true, characterData: true });
    return seen;
  });
  await reset();
  await vi.waitFor(() => expect(texts().join(' ')).toMatch(/^welcome back to the stream everyone today we play a new/));
  expect((await labels.jsonValue()).join()).not.toContain('Transcribing');

  const corrected = page.getByRole('textbox', { name: 'Caption 3', exact: true });
  await corrected.fill('screen');
  await corrected.press('Enter');
  // The next one has the keyboard, until Escape gives it back to the Editor.
  await page.getByRole('textbox', { name: 'Caption 4', exact: true }).and(page.locator(':focus')).press('Escape');
  await page.keyboard.press('Control+z');
  await expect.poll(() => corrected.inputValue()).toBe('stream');
  await page.keyboard.press('Control+Shift+z');
  await expect.poll(() => corrected.inputValue()).toBe('screen');
  await page.getByText('Timing and grouping').click();
  await press('Sentences');
  await vi.waitFor(() => expect(texts()[0]).toMatch(/^welcome back to the screen everyone/));
  await press('Custom');
  const slider = page.getByRole('slider', { name: 'Words per caption' });
  const box = await slider.boundingBox();
  if (!box) throw new Error('There are no rules to set');
  const y = box.y + box.height / 2;
  await page.mouse.move(box.x + box.width - 8, y);
  await page.mouse.down();
  await page.mouse.move(box.x + 8, y, { steps: 10 });
  await page.getByText(`${stored().captionWords.length} captions`).waitFor();
  expect(texts()[0]).toMatch(/^welcome back/);
  await page.mouse.up();
  await vi.waitFor(() => expect(texts().slice(0, 5)).toEqual(['welcome', 'back', 'to', 'the', 'screen']));
  await page.keyboard.press('Control+z');
  await vi.waitFor(() => expect(texts()[0]).toMatch(/^welcome back to the screen/));
  await press('Word');

  // The middle goes, and so does the start; the rest plays faster.
  const ruler = await page.locator('.sv-ruler').boundingBox();
  const lane = await page.locator('[data-row="v1"]').boundingBox();
  const zoom = Number.parseInt(await page.locator('.sv-zoom-controls output').innerText(), 10);
  for (const [seconds, key] of [
    [2.3, 's'],
    [3.8, 'q'],
    [0.55, 'q'],
  ] as const) {
    await page.mouse.click((lane?.x ?? 0) + seconds * zoom, (ruler?.y ?? 0) + 8);
    await page.keyboard.press(key);
  }
  await page
    .locator('[data-row="v1"] [data-item]')
    .last()
    .click({ position: { x: 60, y: 10 } });
  await page.getByRole('tab', { name: 'Properties' }).click();
  await press('1.5×');
  await vi.waitFor(() => expect(stored().video.map(({ speed }) => speed)).toEqual([1, 1.5]));
  const carried = stored();
  await page.getByRole('tab', { name: 'Captions' }).click();
  await reset();
  await vi.waitFor(() => expect(stored().captions[0]?.id).not.toBe(carried.captions[0]?.id));
  expect((await labels.jsonValue()).join()).toContain('Transcribing');
  const heardAgain = stored().captionWords;
  for (const word of ['back', 'everyone', 'happens', 'next']) {
    const { start, end } = heardAgain.find(({ text }) => text === word) ?? { start: Number.NaN, end: Number.NaN };
    expect(captionAt(carried, (start + end) / 2)?.text).toBe(word);
    expect(carried.captionWords.find(({ text }) => text === word)?.start).toBeCloseTo(start, 1);
  }
  expect(carried.captions.map(({ text }) => text)).toContain('screen');
});
