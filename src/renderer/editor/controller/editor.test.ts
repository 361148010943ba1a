import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { updateClip } from '../../../shared/edits/update-items.ts';
import type { Project } from '../../../shared/project/document.ts';
import { sampleClip, sampleMedia, sampleProject } from '../../../shared/project/samples.ts';
import { newId } from '../../frame/new-id.ts';
import { createEditor, type Editor } from './editor.ts';

// Files are tried with media elements, which only a page has.
vi.mock('./copies/check-playback.ts', () => ({ checkPlayback: async () => null }));

const disk = { project: sampleProject(), missing: [] as string[], isReadable: true };
let saves: { project: Project; done: (failure?: Error) => void }[];
let end: () => void;
let editor: Editor;

const idle = () => new Promise(setImmediate);
async function open(userId = 'ana') {
  editor = createEditor(userId);
  end = editor.start();
  await idle();
}
const turnDown = () => editor.edit((project) => updateClip(project, 'clip', { volume: Math.random() }));
const past = () => editor.now().base?.past.length;

beforeEach(() => {
  saves = [];
  disk.missing = [];
  disk.project = sampleProject({ id: newId(), video: [sampleClip()], fitTimeline: true });
  const bridge: Record<string, unknown> = {
    getProject: async () => (disk.isReadable ? disk.project : Promise.reject(new Error('EIO: i/o error, read'))),
    missingMedia: async () => disk.missing,
    saveProject: (project: Project) => {
      disk.project = project;
      return new Promise((resolve, reject) => {
        saves.push({ project, done: (failure) => (failure ? reject(failure) : resolve(project)) });
      });
    },
    findMedia: async () => ({ status: 'found', found: { media: { path: '/new/stream.mp4', name: 'stream.mp4' } } }),
    onSyncedChanges: () => {},
    onAccountsChanged: () => {},
  };
  vi.stubGlobal('strovia', new Proxy(bridge, { get: (methods, name: string) => methods[name] ?? (async () => null) }));
  vi.stubGlobal('addEventListener', vi.fn());
  vi.stubGlobal('removeEventListener', vi.fn());
});
afterEach(() => {
  end();
  vi.unstubAllGlobals();
});

test('only the newest save counts, and a failed one is tried again with the newest project', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  await open();
  turnDown();
  turnDown();
  expect(saves).toHaveLength(3);
  saves[2]?.done();
  saves[1]?.done(new Error('no space left on device'));
  await idle();
  expect(editor.now().saveFailure).toBeNull();

  turnDown();
  saves[3]?.done(new Error('no space left on device'));
  await idle();
  expect(editor.now().saveFailure).toBe('disk-full');
  vi.advanceTimersByTime(5000);
  expect(saves[4]?.project).toBe(editor.now().base?.present);
  saves[4]?.done();
  await idle();
  expect(editor.now().saveFailure).toBeNull();
  vi.advanceTimersByTime(20_000);
  expect(saves).toHaveLength(5);
  vi.useRealTimers();
});

test('a project that cannot be read is read once more when the user asks for it', async () => {
  disk.isReadable = false;
  await open();
  expect(editor.now().base).toBeNull();
  disk.isReadable = true;
  editor.now().openAgain?.();
  await idle();
  expect(editor.now()).toMatchObject({ openAgain: null, base: { present: { id: disk.project.id } } });
});

test('the steps are there again for the same user and the same project, and for nobody else', async () => {
  await open();
  expect(editor.now()).toMatchObject({ fitWanted: true, base: { present: { fitTimeline: false } } });
  turnDown();
  const visit = async (userId?: string) => {
    end();
    await open(userId);
    return past();
  };
  expect([await visit(), await visit()]).toEqual([1, 1]);
  disk.project = { ...disk.project, name: 'Changed elsewhere' };
  expect(await visit()).toBe(0);
  turnDown();
  expect(await visit('ben')).toBe(0);
});

test('missing files are asked for once, and found ones are found in every step', async () => {
  disk.missing = ['media'];
  await open();
  expect(editor.now()).toMatchObject({ missing: ['media'], missingShown: 'opened' });
  editor.set({ missingShown: null });
  editor.edit((project) => ({ ...project, media: [...project.media, sampleMedia({ id: 'other' })] }));
  await idle();
  expect(editor.now().missingShown).toBeNull();

  expect(await editor.findMissing('media')).toBe('found');
  editor.undo();
  expect(editor.now()).toMatchObject({ missing: [], project: { media: [{ path: '/new/stream.mp4' }] } });
});

test('a file that goes or comes back while the user is in another program is noticed on the way back', async () => {
  await open();
  const comeBack = async () => {
    for (const [name, listener] of vi.mocked(addEventListener).mock.calls) {
      if (name === 'focus' && typeof listener === 'function') listener(new Event('focus'));
    }
    await idle();
  };
  disk.missing = ['media'];
  await comeBack();
  expect(editor.now()).toMatchObject({ missing: ['media'], missingShown: 'opened', mediaRevision: 0 });
  disk.missing = [];
  await comeBack();
  expect(editor.now()).toMatchObject({ missing: [], missingShown: null, mediaRevision: 1 });
});
