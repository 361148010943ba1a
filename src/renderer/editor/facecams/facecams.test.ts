import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { deleteClips } from '../../../shared/edits/delete-clips.ts';
import type { FacecamAnswer, FacecamCheck, FoundPlace } from '../../../shared/facecams/answer.ts';
import { updateFacecam } from '../../../shared/facecams/blocks.ts';
import type { Project } from '../../../shared/project/document.ts';
import { sampleClip, sampleFacecam, sampleMedia, sampleProject } from '../../../shared/project/samples.ts';
import { sampleCamLook, sampleTemplate } from '../../../shared/templates/samples.ts';
import { createEditor, type Editor } from '../controller/editor.ts';
import { addFacecam } from './add-facecam.ts';
import { changeFacecam, ignoreFacecam, takeUpFacecam } from './choose-facecam.ts';
import { followVideos, searchAgain, shownSearch } from './search-videos.ts';

// Files are tried with media elements, which only a page has.
vi.mock('../controller/copies/check-playback.ts', () => ({ checkPlayback: async () => null }));

const cam = { box: [0.75, 0, 1, 0.3] as [number, number, number, number], kind: 'boxed' as const };
const RESULT: FacecamAnswer = {
  stretches: [{ start: 0, end: 60, cams: [{ ...cam, score: 2 }] }],
  found: [{ ...cam, score: 2 }],
  fullframe: false,
  guess: null,
  streamerId: null,
  remembered: null,
};
const FOUND: FacecamCheck = { status: 'checked', result: RESULT };

let editor: Editor;
let end: () => void;
let window: EventTarget;
let saveNext: (() => void) | undefined;
const searches: { id: string; answer: (answer: FacecamCheck) => void }[] = [];
const placeFacecam = vi.fn(async (): Promise<FoundPlace | null> => null);
const rememberFacecams = vi.fn(async () => {});
const reportFacecam = vi.fn(async () => {});

const idle = () => new Promise(setImmediate);
async function open(fields: Partial<Project> = {}) {
  const project = sampleProject({ media: [sampleMedia()], video: [sampleClip()], ...fields });
  const bridge: Record<string, unknown> = {
    getProject: async () => project,
    saveProject: (saved: Project) =>
      new Promise((resolve) => {
        if (saveNext) saveNext = () => resolve(saved);
        else resolve(saved);
      }),
    missingMedia: async () => [],
    findMedia: async () => ({ status: 'found', found: { media: { path: '/moved.mp4', name: 'moved.mp4' } } }),
    detectFacecams: (id: string) => new Promise((answer) => searches.push({ id, answer })),
    ...{ placeFacecam, rememberFacecams, reportFacecam },
    onSyncedChanges: () => {},
    onAccountsChanged: () => {},
  };
  vi.stubGlobal('strovia', new Proxy(bridge, { get: (methods, name: string) => methods[name] ?? (async () => null) }));
  editor = createEditor('ana');
  const stops = [followVideos(editor), editor.start()];
  end = () => {
    for (const stop of stops) stop();
  };
  await idle();
}
async function answer(given: FacecamCheck = FOUND) {
  searches.at(-1)?.answer(given);
  await idle();
}
const blocks = () => editor.now().project?.facecams ?? [];
const reports = () => reportFacecam.mock.calls.flat();

beforeEach(() => {
  searches.length = 0;
  saveNext = undefined;
  vi.clearAllMocks();
  vi.stubGlobal('document', { activeElement: null });
  window = new EventTarget();
  for (const name of ['addEventListener', 'removeEventListener'] as const)
    vi.stubGlobal(name, window[name].bind(window));
});
afterEach(() => {
  end();
  vi.unstubAllGlobals();
});

test('a video is searched as its clip opens, and every step learns the same of it', async () => {
  await open();
  editor.edit((project) => ({ ...project, name: 'Renamed' }));
  await answer();
  const [block] = blocks();
  expect(block).toMatchObject({ duration: 10, cams: [cam], suggested: true });
  editor.undo();
  expect([blocks(), editor.now().base?.past.length]).toEqual([[block], 0]);
  editor.edit((project) => deleteClips(project, [block?.id ?? '']));
  await idle();
  expect([blocks(), searches.length]).toEqual([[], 1]);
});

test('a search that fails is told of, and made again when the user asks for it', async () => {
  await open();
  expect(shownSearch(editor.now())).toMatchObject({ state: 'searching' });
  await answer({ status: 'failed', reason: 'disk-full' });
  expect(shownSearch(editor.now())).toMatchObject({ state: 'failed', reason: 'disk-full' });
  expect(editor.now().base?.present.facecamsChecked).toEqual([]);
  searchAgain(editor);
  expect(searches).toHaveLength(2);
  await answer();
  expect([shownSearch(editor.now()), blocks().length]).toEqual([undefined, 1]);
});

test('a video that was found in another place is searched there, once that is saved', async () => {
  await open();
  await answer({ status: 'failed', reason: 'unknown' });
  saveNext = () => {};
  await editor.findMissing('media');
  expect(searches).toHaveLength(1);
  saveNext();
  await idle();
  expect(searches).toHaveLength(2);
});

test('an answer waits for what is typed and held, and while a template is designed', async () => {
  await open();
  vi.stubGlobal('document', { activeElement: { matches: () => true } });
  await answer();
  expect(blocks()).toEqual([]);
  window.dispatchEvent(new Event('pointerdown'));
  vi.stubGlobal('document', { activeElement: null });
  await editor.designNew();
  expect(editor.now().design).not.toBeNull();
  window.dispatchEvent(new Event('pointerup'));
  await vi.waitFor(() => expect(editor.now().camSearches).toEqual({}));
  const kept = editor.now().design?.kept;
  editor.set({ design: null, base: kept ?? null });
  await idle();
  await answer();
  expect(blocks()).toHaveLength(1);
});

test('a clip whose template goes without facecams is not searched', async () => {
  await open({ template: { id: 'plain', withCam: false, facecam: 'without' } });
  expect([searches, shownSearch(editor.now())]).toEqual([[], undefined]);
});

const suggested = sampleFacecam({ id: 'a', cams: [cam], suggested: true });
const withBlock = { facecams: [suggested], streamerId: 'luna', facecamsChecked: ['media'] };

test.each<[string, () => void, object]>([
  ['pressed in the menu', () => takeUpFacecam(editor, 'a', 'menu'), { from: 'menu' }],
  ['laid out', () => changeFacecam(editor, 'a', { layout: 'fitted' }, true), { from: 'properties' }],
  [
    'dragged over the frame',
    () => editor.commitGesture(updateFacecam(editor.now().project as Project, 'a', { suggested: false, band: 40 })),
    { from: 'preview' },
  ],
])('a suggestion is taken up when it is %s, and its cams are remembered', async (_, act, from) => {
  await open(withBlock);
  act();
  expect(blocks()).toMatchObject([{ id: 'a', suggested: false }]);
  expect(editor.now().base?.past).toHaveLength(1);
  expect(reports()).toEqual([{ action: 'used', suggested: true, ...from }]);
  expect(rememberFacecams).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ streamerId: 'luna' }));
  changeFacecam(editor, 'a', { band: 50 }, true);
  expect(rememberFacecams).toHaveBeenCalledOnce();
  ignoreFacecam(editor, 'a', 'properties');
  expect([blocks(), reports().at(-1)]).toEqual([[], { action: 'deleted', suggested: false }]);
});

test('a facecam added by hand is selected and remembered, unless there is one by then', async () => {
  await open({ streamerId: 'luna', facecamsChecked: ['media'] });
  editor.select('clip');
  placeFacecam.mockResolvedValueOnce({ box: cam.box, why: 'frame' });
  await Promise.all([addFacecam(editor), addFacecam(editor)]);
  expect(placeFacecam).toHaveBeenCalledWith('media', [2.5, 5, 7.5]);
  expect(blocks()).toMatchObject([{ duration: 10, cams: [cam], suggested: false }]);
  expect(editor.now()).toMatchObject({ selection: [blocks()[0]?.id], placingCam: false });
  expect([reports(), rememberFacecams.mock.calls.length]).toEqual([[{ action: 'added', suggested: false }], 1]);
});

test.each([null, 'plain'])(
  'a facecam is laid out as the template of the clip says, whoever is looked at: %s',
  async (viewingId) => {
    await open({
      video: [sampleClip(), sampleClip({ id: 'second', start: 10 }), sampleClip({ id: 'third', start: 20 })],
      facecams: [sampleFacecam({ id: 'used' }), sampleFacecam({ id: 'proposed', start: 10, suggested: true })],
      facecamsChecked: ['media'],
      template: { id: 'own', withCam: true, facecam: 'with' },
    });
    const own = sampleTemplate({ id: 'own', withCam: sampleCamLook({ band: 50 }) });
    const group = { name: null, streamerIds: [], templateId: 'plain', namePattern: '', fileNumber: 0 };
    const groups = ['one', 'two'].map((id) => ({ ...group, id }));
    editor.set({ templates: [own, sampleTemplate({ id: 'plain', facecam: 'without' })], groups, viewingId });
    takeUpFacecam(editor, 'proposed', 'timeline');
    editor.select('third');
    await addFacecam(editor);
    const laidOut = editor.now().base?.present.facecams.map(({ band, suggested }) => [band, suggested]);
    expect(laidOut?.slice(1)).toEqual([
      [50, false],
      [50, false],
    ]);
  },
);
