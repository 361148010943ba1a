/*
 * Follows overlay pictures through one long scenario in a temporary folder: choosing, storing
 * once, and removal after the settings change. The steps build on each other, so their order
 * matters.
 */
import { mkdtempSync, readdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';

/**
 * Hoisted because vi.mock is moved above the other statements and its factory needs this function.
 */
const chooseFiles = vi.hoisted(() => vi.fn());
vi.mock('../media/choose-files.ts', () => ({ chooseFiles }));

test('a chosen picture is kept once, until the settings name others', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-overlay-'));
  // Set before the imports below, so that modules which read it while loading find the temporary
  // folder.
  vi.stubEnv('STROVIA_USER_DATA', folder);
  const { changeSettings, currentSettings, loadSettings } = await import('../core/settings.ts');
  const { overlayDetails } = await loadSettings(join(folder, 'settings.json'), folder);
  const { chooseOverlayPicture, pruneOverlayPictures } = await import('./overlay-pictures.ts');
  pruneOverlayPictures();
  const pictures = join(folder, 'overlay-pictures');
  const save = (changes: object) =>
    changeSettings({ overlayDetails: { ...currentSettings().overlayDetails, ...changes } });
  // Puts the file's times at one second after 1970, which makes it look long abandoned.
  const age = (name: string) => utimesSync(join(pictures, name), 1, 1);

  const choose = async (content: string) => {
    // The same path is overwritten each time, so different names can only come from the content.
    writeFileSync(join(folder, 'chosen.png'), content, 'latin1');
    chooseFiles.mockResolvedValueOnce([join(folder, 'chosen.png')]);
    return (await chooseOverlayPicture({} as AppWindow)) ?? '';
  };
  const name = await choose('GIF89a one');
  // The ending follows the content: the chosen file is called .png.
  expect(name).toMatch(/^[0-9a-f]{36}\.gif$/);
  expect(await choose('GIF89a one')).toBe(name);
  expect(await choose('<svg>')).toBe('');
  const other = await choose('GIF89a two');
  const fresh = await choose('GIF89a three');
  for (const old of [name, other]) age(old);

  // Nothing was chosen yet, so nothing can have been given up.
  await save({ likes: 1 });
  expect(readdirSync(pictures)).toHaveLength(3);
  await save({ picture: name });
  // Waits because the removal may finish after the save. The old unnamed picture goes, while the
  // fresh one stays though no setting names it.
  await vi.waitFor(() => expect(readdirSync(pictures).sort()).toEqual([name, fresh].sort()));
  await save({ picture: null });
  await vi.waitFor(() => expect(readdirSync(pictures)).toEqual([fresh]));
  expect(overlayDetails.picture).toBeNull();
  rmSync(folder, { recursive: true });
});
