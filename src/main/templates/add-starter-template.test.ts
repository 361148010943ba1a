/*
 * Checks when a computer gets its starter template and when new clips take it as their default.
 * Each test works on a temporary user data folder with freshly imported modules, calls
 * `addStarterTemplate` with what the account knows, and reads the result back from the template
 * store and the settings.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sampleClip, sampleProject } from '../../shared/project/samples.ts';
import { applyTemplate } from '../../shared/templates/apply-template.ts';
import { sampleTemplate } from '../../shared/templates/samples.ts';

let folder = '';
let starter: typeof import('./add-starter-template.ts');
let store: typeof import('./template-store.ts');
let settings: typeof import('../core/settings.ts');

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-starter-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.stubEnv('STROVIA_SYSTEM_LANGUAGES', 'de');
  // Modules keep state, such as the promise of an addition under way. The reset comes after the
  // environment is set and before the imports, so each test gets new instances that see its own
  // folder.
  vi.resetModules();
  settings = await import('../core/settings.ts');
  await settings.loadSettings(join(folder, 'settings.json'), folder);
  store = await import('./template-store.ts');
  starter = await import('./add-starter-template.ts');
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});

const nothing = { hadStarter: false, ids: [] };
const names = async () => (await store.loadTemplates()).templates.map(({ name }) => name);

test('a new user gets one template, which new clips wear, and keeps it thrown away', async () => {
  // The second call comes while the first is under way and gets the same promise, so only one
  // template is added.
  await Promise.all([starter.addStarterTemplate(nothing), starter.addStarterTemplate(nothing)]);
  const { templates } = await store.loadTemplates();
  expect(await names()).toEqual(['TikTok 9:16']);
  const [template = sampleTemplate()] = templates;
  expect(settings.currentSettings().defaultTemplateId).toBe(template.id);
  // Its text is one that a project can hold, and its look as well.
  const dressed = applyTemplate(sampleProject({ video: [sampleClip()] }), template, () => 'new');
  expect(dressed).toMatchObject({ texts: [{ text: 'Caption hier schreiben' }], settings: { captionSize: 21 } });

  // The settings already say that the starter was added, so the next call returns at once and the
  // emptied list stays empty.
  await store.saveTemplates({ version: 1, templates: [] });
  await starter.addStarterTemplate(nothing);
  expect(await names()).toEqual([]);
});

test('what the user has chosen stays, and so does what the account has thrown away', async () => {
  // The store has no template 'mine'; only the account's ids name it. That is enough for the
  // default to count as known and stay.
  await settings.changeSettings({ defaultTemplateId: 'mine' });
  await starter.addStarterTemplate({ hadStarter: false, ids: ['mine'] });
  expect([await names(), settings.currentSettings().defaultTemplateId]).toEqual([['TikTok 9:16'], 'mine']);

  // Taking the mark back makes the function run again, so that `hadStarter` alone decides that
  // nothing is added.
  await settings.changeSettings({ starterTemplateAdded: false });
  await store.saveTemplates({ version: 1, templates: [] });
  await starter.addStarterTemplate({ hadStarter: true, ids: [] });
  expect(await names()).toEqual([]);
});
