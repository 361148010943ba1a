/*
 * Checks which files get a preview copy and what becomes of them, with the playback check and the
 * main process faked. A new media list in the store sets off a chain in previewCopies: try the
 * file, ask for a copy, try again under a new address. The tests queue the answers beforehand, let
 * the chain run, and compare the calls and the state that is left.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PreviewCheck, PreviewCopyAnswer } from '../../../../bridge/channels/render.ts';
import { startHistory } from '../../../../shared/edits/history.ts';
import { sampleMedia, sampleProject } from '../../../../shared/project/samples.ts';
import { mediaFound } from '../../../frame/media-address.ts';
import { editorStore } from '../editor-store.ts';
import { checkPlayback, needsPreviewCopy } from './check-playback.ts';
import { previewCopies } from './preview-copies.ts';

// Only checkPlayback is faked; needsPreviewCopy stays real, as the table below tests it and
// previewCopies relies on it.
vi.mock(import('./check-playback.ts'), async (original) => ({ ...(await original()), checkPlayback: vi.fn() }));

const plays: PreviewCheck = { opened: true, picture: true, sound: true };
const silent: PreviewCheck = { ...plays, sound: false };
const media = sampleMedia({ id: 'phone' });

test.each([
  [plays, {}, false],
  [{ ...plays, opened: false }, {}, true],
  [{ ...plays, picture: false }, {}, true],
  [{ ...plays, picture: false }, { kind: 'audio' }, false],
  [silent, {}, true],
  [silent, { hasAudio: false }, false],
  [{ opened: false, picture: false, sound: false }, { kind: 'image' }, false],
] as const)('after %o, a file with %o needs a copy: %s', (check, given, expected) => {
  expect(needsPreviewCopy(check, { ...media, ...given })).toBe(expected);
});

const makePreviewCopy = vi.fn<(id: string, check: PreviewCheck, again: boolean) => Promise<PreviewCopyAnswer>>();
beforeEach(() => vi.stubGlobal('strovia', { makePreviewCopy, onPreviewCopyProgress: () => {} }));
afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetAllMocks();
});

/**
 * Each test uses ids of its own, because the record of copied files lives in the module and
 * outlasts an Editor. followCopies comes before files, as the change of the list is what starts
 * the tries.
 */
function openEditor(id: string) {
  const store = editorStore({ base: startHistory(sampleProject()) });
  const copies = previewCopies(store);
  const end = copies.followCopies();
  const files = (list: (typeof media)[]) => store.set({ base: startHistory(sampleProject({ media: list })) });
  files([{ ...media, id }]);
  return { copies, end, files, state: () => store.now().previewCopies[id] };
}
/**
 * A macrotask runs after the pending promise callbacks, so the chain of faked answers has settled
 * by then.
 */
const answered = () => new Promise(setImmediate);

test('a copy is tried in its turn, its sound is taken as good, and one that fails waits for the user', async () => {
  vi.mocked(checkPlayback).mockResolvedValueOnce(silent).mockResolvedValueOnce(silent);
  makePreviewCopy.mockResolvedValueOnce({ status: 'ready' });
  const good = openEditor('good');
  await answered();
  expect(vi.mocked(checkPlayback).mock.calls).toEqual([
    ['/media/file/good', expect.objectContaining({ kind: 'video' })],
    ['/media/file/good?r=1', expect.objectContaining({ kind: 'video' })],
  ]);
  // The second check is silent too, yet brings no second request: the path is on record as copied,
  // so its sound counts as true.
  expect(makePreviewCopy.mock.calls).toEqual([['good', silent, false]]);
  expect(good.state()).toBeUndefined();

  vi.mocked(checkPlayback).mockResolvedValueOnce({ ...plays, picture: false });
  makePreviewCopy.mockResolvedValueOnce({ status: 'failed', reason: 'disk-full' });
  const bad = openEditor('bad');
  await answered();
  expect(bad.state()).toEqual({ state: 'failed', reason: 'disk-full' });
  makePreviewCopy.mockReturnValueOnce(new Promise(() => {}));
  bad.copies.retryCopy('bad');
  expect(bad.state()).toEqual({ state: 'making' });
  expect(makePreviewCopy.mock.lastCall).toEqual(['bad', { ...plays, picture: false }, true]);
});

test('a file that was found again elsewhere is judged anew', async () => {
  vi.mocked(checkPlayback).mockResolvedValue(silent);
  makePreviewCopy.mockResolvedValue({ status: 'ready' });
  const { files, state } = openEditor('moved');
  await answered();
  const move = async (path: string) => {
    // The address must change before the list does, or tryFiles finds the file tried already and
    // skips it.
    mediaFound(['moved']);
    files([{ ...media, id: 'moved', path }]);
    await answered();
  };
  makePreviewCopy.mockResolvedValue({ status: 'failed', reason: 'unknown' });
  await move('/elsewhere.mp4');
  // The copy was made for the old path, so it doesn't vouch for the sound at the new one, and
  // silence there asks again.
  expect([makePreviewCopy.mock.calls.length, state()?.state]).toEqual([2, 'failed']);
  vi.mocked(checkPlayback).mockResolvedValue(plays);
  await move('/whole.mp4');
  expect(state()).toBeUndefined();
});

test('a cancelled copy is asked for again while its file is there, and nothing happens in a closed Editor', async () => {
  vi.mocked(checkPlayback).mockResolvedValue(silent);
  makePreviewCopy.mockResolvedValueOnce({ status: 'cancelled' }).mockReturnValueOnce(new Promise(() => {}));
  const { state } = openEditor('again');
  await answered();
  // Cancelling takes the file out of tried, so the tryFiles that follows asks a second time; that
  // answer stays pending.
  expect([makePreviewCopy.mock.calls.length, state()]).toEqual([2, { state: 'making' }]);

  const closed = openEditor('closed');
  // The first try is queued in a promise, so ending here comes before it, and tryFile leaves
  // without checking.
  closed.end();
  await answered();
  expect(makePreviewCopy).toHaveBeenCalledTimes(2);
});
