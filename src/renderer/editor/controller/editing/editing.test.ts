/*
 * Exercises the editing doors on a real store, with the pointer and the notes faked. An edit goes
 * through the change, the constraints and tidy into a new history, and the tests read the outcome
 * back from the store rather than from calls made. The store, the editor, the undone flag and the
 * list of notices are shared and reset before each test; a test that needs another project calls
 * start again.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { startHistory } from '../../../../shared/edits/history.ts';
import { splitAt } from '../../../../shared/edits/split.ts';
import { trimClip } from '../../../../shared/edits/trim.ts';
import { updateClip, updateShape } from '../../../../shared/edits/update-items.ts';
import { updateSettings } from '../../../../shared/edits/update-settings.ts';
import { updateFacecam } from '../../../../shared/facecams/blocks.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { sampleClip, sampleFacecam, sampleProject, sampleShape } from '../../../../shared/project/samples.ts';
import { DEFAULT_SETTINGS } from '../../../../shared/project/settings.ts';
import { applyTemplate } from '../../../../shared/templates/apply-template.ts';
import { sampleCamLook, sampleTemplate } from '../../../../shared/templates/samples.ts';
import { type EditorStore, editorStore } from '../editor-store.ts';
import { type Editing, editing } from './editing.ts';
import { itemChanges } from './item-changes.ts';

/**
 * Clip a fills 0 to 10 and b 10 to 20; the times expected below are counted from that.
 */
const clips = [sampleClip({ id: 'a' }), sampleClip({ id: 'b', start: 10 })];
const sampleGroup = { name: '', streamerIds: [], namePattern: '{clip}', fileNumber: 0 };
const said: string[] = [];
let undone = false;
let store: EditorStore;
let editor: Editing;

const start = (project: Project) => {
  store = editorStore({ base: startHistory(project) });
  // endGesture raises the flag that makes edit and setDragging refuse changes, and it stays up
  // until a test lowers it.
  const pointer = { held: () => true, undone: () => undone, endGesture: () => (undone = true) };
  const notes = { notify: (text: string) => said.push(text), notifyFailed: vi.fn() };
  editor = editing(store, { ...pointer, whenReleased: async () => false, listen: () => () => {} }, notes);
};
const steps = () => store.now().base?.past.length;
const present = () => store.now().project as Project;

beforeEach(() => {
  undone = false;
  said.length = 0;
  start(sampleProject({ video: clips, shapes: [sampleShape()] }));
});

test('an edit is one step, and none where all it leaves is a new copy of the same project', () => {
  expect(editor.edit((project) => updateClip(project, 'a', { volume: 0.5 }))).toBe(true);
  expect(editor.edit((project) => updateClip(project, 'a', { volume: 0.5 }))).toBe(false);
  expect(steps()).toBe(1);
  // The cut at 100 lies past the end at 20, but the flag skips keptProject, so the new copy counts
  // as a step.
  editor.edit((project) => splitAt(project, 100, String), 'even if same');
  expect(steps()).toBe(2);
});

test('a slider shows each value and makes one step when it is let go', () => {
  const { onClip } = itemChanges(store, editor);
  store.set({ selection: ['b', 'a'] });
  // Each value is applied to the project in the history, not to what is shown: speed 2 makes 10 s
  // into 5, whatever 1.5 showed before.
  for (const speed of [1.5, 2]) onClip({ speed }, false);
  expect(present().video.map(({ start, duration }) => [start, duration])).toEqual([
    [0, 5],
    [5, 5],
  ]);
  expect(steps()).toBe(0);
  onClip({ speed: 2 }, true);
  onClip({ volume: 0.5 }, true);
  expect(steps()).toBe(2);
  expect(present().video.map(({ speed, volume }) => [speed, volume])).toEqual([
    [2, 0.5],
    [2, 1],
  ]);
});

test('an undo in the middle of a gesture ends it for good', () => {
  editor.edit((project) => updateShape(project, 'shape', { x: 40 }));
  const dragged = updateShape(present(), 'shape', { x: 70 });
  editor.setDragging(dragged);
  expect(present().shapes[0]?.x).toBe(70);
  editor.undo();
  // The undo has raised the undone flag, so this call and the commit are refused; otherwise x
  // would be 70 instead of the 50 from before the edit.
  editor.setDragging(dragged);
  editor.commitGesture(dragged);
  expect(present().shapes[0]?.x).toBe(50);
  expect(steps()).toBe(0);

  undone = false;
  editor.redo();
  expect(present().shapes[0]?.x).toBe(40);
});

test('the playhead comes along when the video gets shorter than where it stands', () => {
  store.set({ time: 18 });
  // The length falls from 20 to 15 with the playhead at 18, past the new end, so it moves to 15.
  editor.edit((project) => updateClip(project, 'b', { duration: 5 }));
  expect(store.now().time).toBe(15);
  editor.edit((project) => updateClip(project, 'b', { duration: 9 }));
  store.set({ time: 19 });
  editor.undo();
  expect(store.now().time).toBe(15);
  // A press on the ruler may put it there.
  store.set({ time: 60 });
  // The length stays 15, and only a change that shortens the video moves the playhead, so 60
  // remains.
  editor.edit((project) => updateClip(project, 'b', { volume: 0.5 }));
  expect(store.now().time).toBe(60);
});

test('undo and redo say what kind of step it was', () => {
  editor.edit((project) => splitAt(project, 5, () => 'c'));
  editor.edit((project) => ({ ...project, settings: { ...project.settings, fill: 'blur', masterVolume: 0.5 } }));
  editor.edit((project) => updateClip(project, 'a', { duration: 3 }));
  // Three undos, newest step first; the redo then brings back the oldest, the split.
  for (const _ of '123') editor.undo();
  editor.redo();
  expect(said).toEqual(['Undid timeline edit', 'Undid style change', 'Undid split or add', 'Redid split or add']);
});

test('a change made in the look of an account group stays in that look, and is one step of the clip', () => {
  const template = sampleTemplate({ id: 'other' });
  const groups = ['one', 'two'].map((id) => ({ ...sampleGroup, id, templateId: 'other' }));
  store.set({ templates: [template], groups, viewingId: 'other' });
  // history is the clip as the viewed look shows it, base the clip's own, where captionSize stays
  // 32.
  const size = () => store.now().history?.present.settings.captionSize;
  const before = size();
  editor.edit((project) => updateSettings(project, { captionSize: 77 }));
  expect([size(), store.now().base?.present.settings.captionSize, steps()]).toEqual([77, 32, 1]);
  editor.undo();
  expect([size(), store.now().viewing]).toEqual([before, template]);
});

test('a facecam that is added in the look of an account group is one for the look of the clip too', () => {
  const look = { ...DEFAULT_SETTINGS, videoScale: 'fill' as const };
  const templates = ['own', 'other'].map((id) => sampleTemplate({ id, look }));
  const groups = ['one', 'two'].map((id) => ({ ...sampleGroup, id, templateId: 'other' }));
  start(applyTemplate(sampleProject({ video: [sampleClip()] }), templates[0] ?? sampleTemplate(), String));
  store.set({ templates, groups, viewingId: 'other' });
  const clip = () => store.now().base?.present;
  expect(clip()).toMatchObject({ template: { withCam: false }, video: [{ zoom: expect.closeTo(3.16) }] });
  // The edit reaches base through the viewed look, and matchTemplateLook then runs on base too:
  // withCam turns true and the zoom goes from 3.16 to 1.
  editor.edit((project) => ({ ...project, facecams: [sampleFacecam()] }));
  expect(clip()).toMatchObject({ template: { withCam: true }, video: [{ zoom: 1 }] });
});

test('a facecam that was cut away is laid out as before once its footage is back', () => {
  const template = sampleTemplate({ withCam: sampleCamLook({ band: 40 }) });
  const clip = sampleProject({ video: [sampleClip()], facecams: [sampleFacecam({ start: 5, duration: 4 })] });
  // Band 55 differs from the template's 40, so the last check can tell the facecam's own layout
  // from one laid out anew.
  start(updateFacecam(applyTemplate(clip, template, String), 'facecam', { band: 55 }));
  store.set({ templates: [template] });
  // The cut at 3 lies before the facecam's start at 5, so none of it is left and the template
  // turns to its look without a cam.
  editor.edit((project) => trimClip(project, 'clip', 'end', 3));
  expect(present()).toMatchObject({ facecams: [], template: { withCam: false } });
  editor.edit((project) => trimClip(project, 'clip', 'end', 10));
  expect(present()).toMatchObject({ facecams: [{ start: 5, duration: 4, band: 55 }], template: { withCam: true } });
});
