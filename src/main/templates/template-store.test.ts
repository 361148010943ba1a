import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import type { AccountsDocument } from '../../shared/accounts/accounts-document.ts';
import type { Project } from '../../shared/project/document.ts';
import { sampleClip, sampleMedia, sampleOverlay, sampleProject } from '../../shared/project/samples.ts';
import { sampleTemplate } from '../../shared/templates/samples.ts';

const window = {} as AppWindow;
let folder = '';
const pushed: unknown[] = [];
const accounts: AccountsDocument = {
  version: 1,
  streamers: [],
  groups: ['a', 'b'].map((id) => ({
    id,
    name: null,
    streamerIds: [],
    templateId: 'used',
    namePattern: '{clip}',
    fileNumber: 0,
  })),
  socials: ['a', 'b'].map((id) => ({ id, platform: 'x', handle: id, groupId: id })),
  watchGroups: [],
};

/** The templates of a new start, in English. */
async function started() {
  vi.resetModules();
  const { loadSettings } = await import('../core/settings.ts');
  await loadSettings(join(folder, 'settings.json'), folder);
  const store = await import('../accounts/accounts-store.ts');
  await store.loadAccounts(folder);
  const { pushThrough } = await import('../core/push-event.ts');
  pushThrough({ broadcast: (channel) => pushed.push(channel) });
  return { ...(await import('./template-handlers.ts')).templateHandlers, accounts: store.accountsNow };
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-templates-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.stubEnv('STROVIA_SYSTEM_LANGUAGES', 'en');
  writeFileSync(join(folder, 'accounts.json'), JSON.stringify(accounts));
  pushed.length = 0;
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});

const store = (...templates: object[]) =>
  writeFileSync(join(folder, 'templates.json'), JSON.stringify({ version: 1, templates }));

/** A clip with one picture over it. */
function withPicture(path: string): Project {
  mkdirSync(dirname(path), { recursive: true });
  if (!existsSync(path)) writeFileSync(path, 'picture');
  const picture = sampleMedia({ id: 'logo', kind: 'image', path });
  return sampleProject({
    media: [sampleMedia(), picture],
    video: [sampleClip()],
    overlays: [sampleOverlay({ mediaId: 'logo', duration: 10 })],
  });
}

test('a template owns a copy of its pictures, whatever the paths look like', async () => {
  const templates = await started();
  const first = await templates.saveTemplate(withPicture(join(folder, 'logo.png')), '', undefined, 'without', window);
  const [made] = first.templates;
  const id = made?.id ?? '';
  const own = join(folder, 'templates', id);
  expect(made).toMatchObject({ name: 'Template', facecam: 'without', images: [{ timing: { whole: true } }] });
  expect(dirname(made?.images[0]?.path ?? '')).toBe(own);

  // Its own file stays, but those of a folder that is merely named alike, or reached through it, are copied.
  const again = (path: string) => templates.overwriteTemplate(id, withPicture(path), undefined, undefined, window);
  const kept = await again(made?.images[0]?.path ?? '');
  expect(kept.templates[0]?.images).toEqual(made?.images);
  for (const foreign of [join(`${own}2`, 'logo.png'), `${own}/../logo.png`]) {
    const path = (await again(foreign)).templates[0]?.images[0]?.path ?? '';
    expect(path).not.toBe(foreign);
    expect(dirname(path)).toBe(own);
    expect(readFileSync(path, 'utf8')).toBe('picture');
  }
  expect(await (await started()).listTemplates(window)).toEqual(await templates.listTemplates(window));
});

test('a copy has pictures of its own, and comes first', async () => {
  const templates = await started();
  const { templates: made } = await templates.saveTemplate(
    withPicture(join(folder, 'logo.png')),
    'Mine',
    undefined,
    undefined,
    window,
  );
  const id = made[0]?.id ?? '';
  await templates.updateTemplate(id, { favorite: true, category: ' Chat ' }, window);
  const [copy, original] = (await templates.duplicateTemplate(id, window)).templates;
  expect(copy).toMatchObject({ name: 'Mine copy', favorite: false, category: 'Chat' });
  expect(original).toMatchObject({ id, favorite: true });
  expect(readdirSync(join(folder, 'templates', copy?.id ?? ''))).toHaveLength(1);
  expect(existsSync(copy?.images[0]?.path ?? '')).toBe(true);
  expect(copy?.images[0]?.path).not.toBe(original?.images[0]?.path);
});

test('only sound changes of a template count', async () => {
  store(sampleTemplate({ id: 'a', color: '#ff0000', icon: 'star', category: 'Chat' }));
  const templates = await started();
  const change = async (patch: unknown) => (await templates.updateTemplate('a', patch, window)).templates[0];
  expect(await change({ name: ' ', color: 'red', icon: 'rocket', id: 'b', favorite: 1 })).toEqual({
    ...sampleTemplate({ id: 'a', color: '#ff0000', icon: 'star', category: 'Chat' }),
    updatedAt: expect.closeTo(Date.now(), -4),
  });
  expect(await change({ name: ' New ', color: null, category: ` ${'x'.repeat(29)}🎮` })).toMatchObject({
    name: 'New',
    color: null,
    category: 'x'.repeat(29),
  });
  expect(await change('nothing')).toMatchObject({ name: 'New' });
});

test('a removed template is taken from the groups that used it, and its pictures stay', async () => {
  store(sampleTemplate({ id: 'used' }), { id: 'broken' }, sampleTemplate({ id: 'other' }));
  mkdirSync(join(folder, 'templates', 'used'), { recursive: true });
  const templates = await started();
  await expect(templates.deleteTemplate('../used', window)).rejects.toThrow();
  expect((await templates.deleteTemplate('', window)).templates).toHaveLength(2);
  expect((await templates.deleteTemplate('used', window)).templates.map(({ id }) => id)).toEqual(['other']);
  expect(templates.accounts().groups.map(({ templateId }) => templateId)).toEqual([null, null]);
  expect(pushed).toEqual(['accounts:changed']);
  expect(existsSync(join(folder, 'templates', 'used'))).toBe(true);
  // What could not be read is not lost for good.
  expect(readFileSync(join(folder, 'templates.json.damaged'), 'utf8')).toContain('broken');
});
