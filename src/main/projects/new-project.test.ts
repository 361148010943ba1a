import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import { sampleClip, sampleProject } from '../../shared/project/samples.ts';

vi.mock('../templates/new-clip-template.ts', () => ({
  captionsOnOpenFor: async (streamerId: string | null) => streamerId === 'streamer',
}));

const trackUsage = vi.hoisted(() => vi.fn());
vi.mock('../reports/track-usage.ts', () => ({ trackUsage }));
const services = vi.hoisted(() => ({ chooseFiles: vi.fn(), buildNewProject: vi.fn(), prepareCaptions: vi.fn() }));
vi.mock('../media/choose-files.ts', () => services);
vi.mock('./build-project.ts', () => services);
vi.mock('../captions/background-captions.ts', () => services);

let folder = '';
let handlers: typeof import('./new-project.ts')['newProjectHandlers'];
const send = vi.fn();
const window = { closed: false, send } as unknown as AppWindow;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-new-project-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.resetModules();
  vi.clearAllMocks();
  const { loadSettings } = await import('../core/settings.ts');
  await loadSettings(join(folder, 'settings.json'), folder);
  handlers = (await import('./new-project.ts')).newProjectHandlers;
  services.chooseFiles.mockResolvedValue([]);
  services.buildNewProject.mockImplementation(async (paths: readonly string[]) =>
    sampleProject({ video: paths.map((path, index) => sampleClip({ id: path, start: index * 10 })) }),
  );
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});

test('videos become the open project, and its captions are begun', async () => {
  const video = join(folder, 'a.MP4');
  writeFileSync(video, '');
  const project = await handlers.newProject([video, join(folder, 'notes.txt')], 'streamer', window);
  expect(project).toMatchObject({ video: [{ id: video }], fitTimeline: true, captionsOnOpen: true });
  expect(send).toHaveBeenCalledWith('project:reading', undefined);
  expect(services.prepareCaptions).toHaveBeenCalledWith(project);
  expect(trackUsage).toHaveBeenCalledWith('editor_opened', {
    reopened: false,
    seconds: 600,
    footage: 'file',
    site: null,
  });
  const { loadOpenProject } = await import('./project-store.ts');
  expect(await loadOpenProject()).toBe(project);
});

test('without a video nothing is read', async () => {
  expect(await handlers.newProject(['/a.png', '/b.txt'], undefined, window)).toBeNull();
  expect(await handlers.newProject(undefined, undefined, window)).toBeNull();
  expect(services.chooseFiles).toHaveBeenCalledOnce();
  expect(send).not.toHaveBeenCalled();
});

test('only ordinary files reach the tools that read them', async () => {
  const directory = join(folder, 'folder.mp4');
  mkdirSync(directory);
  const paths = ['-i.mp4', 'http://127.0.0.1/a.mp4', 'concat:/etc/passwd|a.mp4', directory, join(folder, 'gone.mp4')];
  expect(await handlers.newProject(paths, undefined, window)).toBe('unreadable');
  expect(services.buildNewProject).toHaveBeenCalledWith([], null, null);
});
