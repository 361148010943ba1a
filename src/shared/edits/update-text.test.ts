import { expect, test } from 'vitest';
import { sampleProject, sampleText } from '../project/samples.ts';
import { updateText } from './update-text.ts';

test('one text shows the note, and what is typed into it becomes the note', () => {
  const texts = [sampleText({ id: 'a', fillsWithNote: true }), sampleText({ id: 'b', text: 'Title' })];
  const marked = updateText(sampleProject({ texts }), 'b', { fillsWithNote: true });
  expect(marked.texts.map(({ fillsWithNote }) => fillsWithNote)).toEqual([false, true]);

  const typed = updateText(marked, 'b', { text: 'What a shot ' });
  expect(typed.note).toBe('What a shot');
  expect(typed.texts[1]).toMatchObject({ text: 'What a shot ', wordsUnderNote: 'Title' });
  expect(updateText(typed, 'b', { text: '' })).toMatchObject({ note: null, texts: [{}, { text: '' }] });
  expect(updateText(typed, 'a', { text: 'Other' }).note).toBe('What a shot');
});
