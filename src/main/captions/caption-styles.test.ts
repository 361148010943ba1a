/*
 * Checks the saved caption looks through their handlers, with a real file in a temporary folder.
 * Before each test the user data folder is pointed there by an environment variable, and
 * afterwards both are cleared away. A restart is imitated by importing the module afresh, so what
 * a second start lists has to come from the file and not from memory.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import { DEFAULT_CAPTION_LOOK } from '../../shared/looks/caption-look.ts';
import { DEFAULT_SETTINGS } from '../../shared/project/settings.ts';

const window = {} as AppWindow;
let file = '';
/** The store of a new start. */
async function started() {
  // Without this the import would return the module already loaded, along with the document it
  // holds.
  vi.resetModules();
  return (await import('./caption-styles.ts')).captionStyleHandlers;
}

beforeEach(() => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-styles-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  file = join(folder, 'caption-styles.json');
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(join(file, '..'), { recursive: true, force: true });
});

test('a style saved while the captions stand outside the frame is there after the next start', async () => {
  const styles = await started();
  await styles.saveCaptionStyle('Low', { ...DEFAULT_SETTINGS, captionY: 140 }, window);
  const saved = await styles.saveCaptionStyle('Big', { ...DEFAULT_SETTINGS, captionSize: 60 }, window);
  // The height of 140 is held at 100, while "Big" keeps the default of 93. "Big" also comes first,
  // because it was saved last.
  expect(saved.styles.map(({ name, look }) => [name, look.captionY])).toEqual([
    ['Big', 93],
    ['Low', 100],
  ]);
  expect(await (await started()).listCaptionStyles(window)).toEqual(saved);
});

test('a style changes by name and by look, and goes', async () => {
  const styles = await started();
  const id = (await styles.saveCaptionStyle('One', DEFAULT_SETTINGS, window)).styles[0]?.id ?? '';
  await styles.updateCaptionStyle(id, { name: 'Two' }, window);
  // Only settings are passed here, so the name "Two" from the change before has to survive.
  const changed = await styles.updateCaptionStyle(id, { settings: { ...DEFAULT_SETTINGS, captionPop: false } }, window);
  expect(changed.styles).toMatchObject([{ id, name: 'Two', look: { captionPop: false } }]);
  expect((await styles.deleteCaptionStyle(id, window)).styles).toEqual([]);
});

test('records that cannot be read are left out, and a copy of the file is kept', async () => {
  const { captionFont, ...fontless } = DEFAULT_CAPTION_LOOK;
  // JSON leaves out undefined fields, so style "a" reaches the file without its shadow blur and
  // gets 14.4 on reading. Style "b" lacks its font, which costs it the whole record.
  const style = { id: 'a', name: 'Old', updatedAt: 1, look: { ...DEFAULT_CAPTION_LOOK, captionShadowBlur: undefined } };
  const text = JSON.stringify({ styles: [style, { ...style, id: 'b', look: fontless }] });
  writeFileSync(file, text);
  const { styles } = await (await started()).listCaptionStyles(window);
  expect(styles).toMatchObject([{ id: 'a', look: { captionShadowBlur: 14.4 } }]);
  expect(readFileSync(`${file}.damaged`, 'utf8')).toBe(text);
});
