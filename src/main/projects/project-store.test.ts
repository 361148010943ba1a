import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sampleClip, sampleMedia, sampleProject, sampleText } from '../../shared/project/samples.ts';

let folder = '';
let store: typeof import('./project-store.ts');

/** What a start of the application does, with nothing kept in memory. */
async function start() {
  vi.resetModules();
  const { loadSettings } = await import('../core/settings.ts');
  await loadSettings(join(folder, 'settings.json'), folder);
  store = await import('./project-store.ts');
}

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-projects-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.stubEnv('STROVIA_SYSTEM_LANGUAGES', 'en');
  mkdirSync(join(folder, 'projects'));
  await start();
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});

const write = (name: string, value: unknown) => writeFileSync(join(folder, name), JSON.stringify(value));
const read = (name: string) => JSON.parse(readFileSync(join(folder, name), 'utf8'));

/** As releases wrote it that knew neither speed, framing, languages nor facecams that are proposals. */
const oldProject = {
  version: 1,
  id: 'old-1',
  name: 'Old one',
  settings: {
    aspect: '9:16',
    fill: 'fit',
    fillColor: '#123456',
    masterVolume: 1,
    autoLoudness: false,
    captionSize: 24,
    captionColor: '#FFFFFF',
  },
  media: [sampleMedia()],
  video: [
    { id: 'a', mediaId: 'media', start: 0, in: 3, duration: 8, volume: 1 },
    { id: 'gone', mediaId: 'gone', start: 8, in: 0, duration: 2, volume: 1 },
  ],
  captions: [{ id: 'c', start: 1, duration: 1, text: 'hello' }],
  captionsModel: 'tiny.en',
  captionWords: [{ text: 'hello', start: 1, end: 2 }],
  facecams: [{ id: 'f', start: 0, duration: 8, cams: [], checking: true }],
  texts: [sampleText({ followClipId: 'a', duration: 2 }), sampleText({ id: 'lost', followClipId: 'gone' })],
  autoSave: true,
};

test('a project of an old form is read, repaired, saved and read again', async () => {
  write('projects/old-1.json', oldProject);
  write('editor.json', { version: 1, current: 'old-1' });
  const project = await store.loadOpenProject();
  expect(project).toMatchObject({
    name: 'Old one',
    settings: { fill: 'color', fillColor: '#000000', autoLoudness: true, captionOffset: -0.15, captionFont: 'inter' },
    video: [{ id: 'a', zoom: 1, x: 50, speed: 1, keepPitch: true }],
    texts: [{ id: 'text', start: 0, duration: 8 }],
    captionsLanguage: 'en',
    facecams: [],
  });
  expect(project).not.toHaveProperty('autoSave');

  await store.saveOpenProject({ ...project, name: 'New one' });
  expect(read('projects/old-1.json').name).toBe('New one');
  await start();
  expect(await store.loadOpenProject()).toEqual({ ...project, name: 'New one' });
});

test('the first project is the same for everybody, and on disk only once it is saved', async () => {
  const [one, other] = await Promise.all([store.loadOpenProject(), store.loadOpenProject()]);
  expect(other).toBe(one);
  expect(one.name).toBe('Untitled');
  expect(existsSync(join(folder, 'editor.json'))).toBe(false);
  await store.saveOpenProject(one);
  expect(read('editor.json')).toEqual({ version: 1, current: one.id });
});

test('a project that cannot be read stays on disk while a new one takes its place', async () => {
  write('projects/later.json', { ...oldProject, id: 'later', version: 2 });
  write('editor.json', { current: 'later' });
  expect((await store.loadOpenProject()).id).not.toBe('later');
  expect(read('projects/later.json').version).toBe(2);
});

test('what is no valid project changes nothing, nor does an id that is no file name', async () => {
  const project = await store.saveOpenProject(sampleProject());
  const square = { ...project, settings: { ...project.settings, aspect: '2:1' } };
  await expect(store.saveOpenProject(square)).rejects.toThrow();
  await expect(store.saveOpenProject({ ...project, id: '../settings' })).rejects.toThrow();
  expect(await store.readProject('../editor')).toBeUndefined();
  expect(await store.loadOpenProject()).toBe(project);
});

test('an edit that could not be written is still there when its project is opened again', async () => {
  const listener = vi.fn();
  store.onOpenProjectChanged(listener);
  const first = await store.saveOpenProject(sampleProject({ id: 'first' }));
  mkdirSync(join(folder, 'projects/first.json.tmp'));
  await expect(store.saveOpenProject({ ...first, name: 'Edited' })).rejects.toThrow();
  const second = await store.saveOpenProject(sampleProject({ id: 'second' }));
  expect(listener).toHaveBeenLastCalledWith(second, expect.objectContaining({ name: 'Edited' }));
  rmSync(join(folder, 'projects/first.json.tmp'), { recursive: true });
  expect((await store.openProjectById('first'))?.name).toBe('Edited');
  expect(read('projects/first.json').name).toBe('Edited');
});

test('changes of a stored project all count', async () => {
  await store.writeProject(sampleProject({ id: 'clip', texts: [sampleText({ fillsWithNote: true })] }));
  const answers = await Promise.all([
    store.noteOnProject('clip', 'wow'),
    store.updateProject('clip', (project) => ({ ...project, video: [sampleClip()] })),
    store.updateProject('nowhere', (project) => project),
  ]);
  expect(answers).toEqual([true, true, false]);
  expect(read('projects/clip.json')).toMatchObject({ note: 'wow', texts: [{ text: 'wow' }], video: [{ id: 'clip' }] });
  expect(existsSync(join(folder, 'editor.json'))).toBe(false);
});

test('the design of a template is only for the Editor that holds it: any other, and the next start, gets the clip', async () => {
  const clip = await store.saveOpenProject(sampleProject({ id: 'clip' }));
  const design = await store.saveOpenProject(sampleProject({ id: 'design' }), clip.id);
  expect(await store.projectForEditor(design.id)).toBe(design);
  await store.updateProject(design.id, (project) => ({ ...project, name: 'Renamed' }));
  expect(await store.loadOpenProject()).toMatchObject({ id: design.id });
  expect(await store.projectForEditor()).toEqual(clip);
  expect(await store.projectForEditor(design.id)).toEqual(clip);

  await store.saveOpenProject(design, clip.id);
  await start();
  expect(await store.projectForEditor(design.id)).toEqual(clip);
});
