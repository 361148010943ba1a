import { beforeEach, expect, test } from 'vitest';
import { startHistory } from '../../../shared/edits/history.ts';
import { sampleClip, sampleProject } from '../../../shared/project/samples.ts';
import { createEditor, type Editor } from '../controller/editor.ts';
import { cancelNewCaption, finishNewCaption, typeCaption } from './captions.ts';
import { perform } from './perform.ts';

let editor: Editor;
const steps = () => editor.now().base?.past.length;
const captions = () => editor.now().project?.captions.map(({ start, duration, text }) => [start, duration, text]);

/** Adds a caption at this time, and answers its id. */
function addAt(time: number): string {
  editor.set({ time, playing: true });
  perform(editor, 'addCaption');
  return editor.now().selection[0] ?? '';
}

beforeEach(() => {
  editor = createEditor('ana');
  editor.set({ base: startHistory(sampleProject({ video: [sampleClip()] })) });
});

test('adding a caption and typing it are one step, and the video plays on from it', () => {
  const id = addAt(3);
  expect(editor.now()).toMatchObject({
    playing: false,
    inspectorTab: 'captions',
    newCaptionId: id,
    captionFocus: { id },
  });
  finishNewCaption(editor, id, 'Wait', true);
  expect(captions()).toEqual([[3, 2, 'Wait']]);
  expect(editor.now()).toMatchObject({ playing: true, time: 3, newCaptionId: null, captionFocus: null });
  editor.undo();
  expect([captions(), steps()]).toEqual([[], 0]);
});

test('a new caption that is not typed leaves no step behind, and one that was there is only found', () => {
  const first = addAt(3);
  finishNewCaption(editor, first, 'Wait', false);
  expect([addAt(4), editor.now().newCaptionId]).toEqual([first, null]);
  typeCaption(editor, first, 'Wait what');

  cancelNewCaption(editor, addAt(6));
  expect([captions(), steps()]).toEqual([[[3, 2, 'Wait what']], 2]);
  // Something was done since it was added: then it only goes.
  const id = addAt(6);
  typeCaption(editor, first, 'What');
  cancelNewCaption(editor, id);
  expect([captions(), steps()]).toEqual([[[3, 2, 'What']], 4]);
});

test('there is no room for a caption at the very end', () => {
  expect(addAt(10)).toBe('');
  expect([captions(), steps()]).toEqual([[], 0]);
});
