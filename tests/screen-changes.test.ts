import { expect, test } from 'vitest';
import { sampleProject } from '../src/shared/project/samples.ts';
import { openInterface } from './interface.ts';

test('what is pressed while the screens dissolve is what lies under the pointer', async () => {
  const { page } = await openInterface();
  const middle = async (selector: string) => {
    const box = await page.locator(selector).boundingBox();
    if (!box) throw new Error(`${selector} is not there`);
    return [box.x + box.width / 2, box.y + box.height / 2] as const;
  };
  const [gear, brand] = [await middle('.sv-settings'), await middle('.top-brand')];
  await page.evaluate(() => {
    const start = document.startViewTransition.bind(document);
    document.startViewTransition = (update) => {
      document.documentElement.dataset.crossFades = 'yes';
      return start(update);
    };
  });
  for (const [, end] of [0, 1, 2].entries()) {
    await page.mouse.click(...gear);
    await page.waitForTimeout(end * 30);
    await page.mouse.click(...brand);
    await expect.poll(() => page.locator('.app').getAttribute('data-screen')).toBe('home');
  }
  expect(await page.locator('html').getAttribute('data-cross-fades')).toBe('yes');
});

test('work that ends late does not pull the user off a screen that they opened meanwhile', async () => {
  const { page } = await openInterface({ getProject: sampleProject(), saveProject: sampleProject() });
  const screen = (name: string) => page.locator(`.app[data-screen="${name}"]`).waitFor();
  /** Answers a function that ends the reading of the files. */
  const openVideo = async () => {
    await page.evaluate((project) => {
      const reading = new Promise((resolve) => addEventListener('files-read', () => resolve(project), { once: true }));
      Object.assign(strovia, { newProject: () => reading });
    }, sampleProject());
    await page.locator('button.drop').click();
    return () => page.evaluate(() => void dispatchEvent(new Event('files-read')));
  };
  const readLate = await openVideo();
  await page.getByRole('link', { name: 'Settings' }).click();
  await screen('settings');
  await page.getByRole('link', { name: 'Strovia home' }).click();
  await screen('home');
  await readLate();
  expect(await page.evaluate(() => location.hash)).toBe('#/');
  await (await openVideo())();
  await screen('editor');
});

test('whoever opens a screen by keyboard goes on from its own link', async () => {
  const { page } = await openInterface();
  const focused = page.locator(':focus');
  await page.getByRole('link', { name: 'Manage socials' }).press('Enter');
  await page.locator('.app[data-screen="socials"]').waitFor();
  // No link leads there from here.
  await page.getByRole('link', { name: 'Strovia home' }).and(focused).waitFor();
  for (const name of [/^Queue/, 'Settings', 'Strovia home']) {
    const link = page.getByRole('link', { name });
    await link.press('Enter');
    await link.and(focused).and(page.locator('[aria-current="page"]')).waitFor();
  }
});

test("the system's menu leads to Settings, except past an open dialog", async () => {
  const { page, push, asked } = await openInterface();
  const screen = () => page.locator('.app').getAttribute('data-screen');
  await page.getByRole('button', { name: 'Send feedback' }).click();
  await push('onOpenSettings', undefined);
  await page.keyboard.press('Escape');
  expect(await screen()).toBe('home');
  await push('onOpenSettings', undefined);
  await expect.poll(screen).toBe('settings');
  expect(await asked('reportPresence')).toEqual([[{ kind: 'creating' }]]);
});

test('a failure while drawing leaves one way on, to Home', async () => {
  const { page, push } = await openInterface({}, '#/socials');
  await page.locator('.app').waitFor();
  await push('onClips', { version: 2, clips: [null] as never });
  await page.getByRole('alert').getByText('Something went wrong.').waitFor();
  await page.getByRole('button', { name: 'Reload' }).click();
  await page.locator('.app[data-screen="home"]').waitFor();
});
