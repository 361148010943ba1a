import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startHistory } from '../../../shared/edits/history.ts';
import type { Project } from '../../../shared/project/document.ts';
import {
  sampleAudio,
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleProject,
  sampleText,
} from '../../../shared/project/samples.ts';
import type { ShortcutId } from '../../../shared/settings/shortcuts.ts';
import { createEditor, type Editor } from '../controller/editor.ts';
import type { EditorFacts } from '../controller/editor-state.ts';
import { perform } from './perform.ts';

let editor: Editor;
const project = sampleProject({
  media: [sampleMedia({ fps: 60 })],
  video: [sampleClip({ id: 'a' }), sampleClip({ id: 'b', start: 10, volume: 1.95 })],
  texts: [sampleText({ start: 2, duration: 2 })],
  music: [sampleAudio({ id: 'song', start: 30, duration: 5, volume: 0.05 })],
});

/** Every letter is ten pixels wide. */
class MeasuringCanvas {
  getContext = () => ({ measureText: ({ length }: string) => ({ width: 10 * length }) });
}

beforeEach(() => {
  vi.stubGlobal('strovia', { clearClipboard: async () => {} });
  vi.stubGlobal('OffscreenCanvas', MeasuringCanvas);
  vi.stubGlobal('document', { fonts: new EventTarget() });
  editor = createEditor('ana');
  editor.set({ base: startHistory(project) });
});
afterEach(() => vi.unstubAllGlobals());

const now = () => editor.now();
const shown = () => now().project as Project;
const track = () => shown().video.map(({ start, duration }) => [start, duration]);

test.each<[string, Partial<EditorFacts>, ShortcutId, Partial<EditorFacts>]>([
  ['a frame of the clip under the playhead', { time: 1 }, 'frameForward', { time: 1 + 1 / 60 }],
  ['a frame where no clip is', { time: 32 }, 'framesBack', { time: 32 - 5 / 30 }],
  ['the next cut', { time: 10 }, 'nextCut', { time: 20 }],
  ['the end, where no cut follows', { time: 35 }, 'nextCut', { time: 35 }],
  ['the cut before', { time: 10 }, 'previousCut', { time: 4 }],
  ['backwards, while it plays forwards', { playing: true, rate: 4 }, 'playBackward', { playing: false, reverse: 1 }],
  ['faster backwards', { reverse: 4 }, 'playBackward', { reverse: 4 }],
  ['closer', { zoom: 90 }, 'zoomIn', { zoom: 90 }],
  ['further away', { zoom: 3 }, 'zoomOut', { zoom: 2 }],
])('goes to %s', (_, before, command, after) => {
  editor.set(before);
  expect(perform(editor, command)).toBe(true);
  expect(now()).toMatchObject(after);
});

test('a title that is added where the video has ended is on the last clip, and shows', () => {
  editor.set({ time: 20 });
  expect(perform(editor, 'addText')).toBe(true);
  const added = shown().texts.find(({ id }) => id === now().selection[0]);
  expect([added?.followClipId, now().time]).toEqual(['b', 20 - 1 / 30]);
});

test('cutting off the start closes the gap and moves the playhead to where the rest begins', () => {
  editor.set({ time: 13, selection: ['text'] });
  expect(perform(editor, 'trimBefore')).toBe(true);
  expect(track()).toEqual([
    [0, 10],
    [10, 7],
  ]);
  expect(now()).toMatchObject({ time: 10, toast: { text: 'Trimmed before playhead' } });

  editor.set({ toast: null, time: 10.05 });
  expect(perform(editor, 'trimBefore')).toBe(true);
  expect(now()).toMatchObject({ time: 10.05, toast: null, base: { past: { length: 1 } } });
  editor.set({ time: 25 });
  expect(perform(editor, 'trimAfter')).toBe(false);
});

test('a split cuts the selected text alone, or else the clip with what lies on it', () => {
  editor.set({ time: 3, selection: ['a', 'text'] });
  perform(editor, 'split');
  expect([track().length, shown().texts.length, now().toast?.text]).toEqual([2, 2, 'Selection split']);
  editor.set({ selection: ['a'] });
  perform(editor, 'split');
  expect([track().length, now().toast?.text]).toEqual([3, 'Clip split']);
  editor.set({ time: 15, selection: ['text'] });
  perform(editor, 'split');
  expect([track().length, now().toast?.text]).toEqual([4, 'Clip split']);
});

test('a facecam that the look of the clip only hides stays for its other files', () => {
  const template = { id: 'plain', facecam: 'without', withCam: false } as const;
  editor.set({ base: startHistory({ ...project, template, facecams: [sampleFacecam()] }) });
  for (const command of ['cut', 'delete'] as const) {
    editor.set({ selection: ['facecam'] });
    perform(editor, command);
    expect([now().selection, now().copied]).toEqual([['facecam'], []]);
  }
  editor.set({ selection: ['facecam', 'text'] });
  perform(editor, 'delete');
  expect([shown().facecams.length, shown().texts.length]).toEqual([1, 0]);
});

test('louder and quieter stop at their limits, and need something that sounds', () => {
  editor.set({ selection: ['b', 'song', 'text'] });
  perform(editor, 'volumeUp');
  perform(editor, 'volumeDown');
  perform(editor, 'volumeDown');
  expect([shown().video[1]?.volume, shown().music[0]?.volume]).toEqual([1.8, 0]);
  editor.set({ selection: ['text'], time: 25 });
  expect(perform(editor, 'volumeUp')).toBe(false);
});

test('what was cut is pasted at the playhead, and selected', () => {
  expect(perform(editor, 'paste')).toBe(false);
  editor.set({ selection: ['a'] });
  perform(editor, 'cut');
  expect(track()).toEqual([[0, 10]]);
  editor.set({ time: 50 });
  expect(perform(editor, 'paste')).toBe(true);
  expect(track()).toEqual([
    [0, 10],
    [10, 10],
  ]);
  expect(now().selection).toEqual([shown().video[1]?.id]);
  editor.set({ selection: [] });
  expect(perform(editor, 'copy')).toBe(false);
});
