import { expect, test } from 'vitest';
import { isHandle, noteText, withNote } from './note.ts';
import { sampleProject, sampleText } from './samples.ts';

test('a handle is one word behind an at sign', () => {
  expect([' @someone ', '@ someone', '@some one', 'me@home', '@'].map(isHandle)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
});

test('the note goes into the marked text, else into the first that is no handle and not kept', () => {
  const handle = sampleText({ text: '@someone' });
  const kept = sampleText({ text: 'Every day at 8', keepsOwnWords: true });
  const title = sampleText({ text: 'Title' });
  const marked = sampleText({ text: 'Marked', fillsWithNote: true });
  expect(noteText([handle, kept, title])).toBe(title);
  expect(noteText([handle, kept, title, marked])).toBe(marked);
  expect(noteText([handle, kept])).toBeUndefined();
});

test('the note replaces the words of its texts once, in every version of the clip', () => {
  const own = sampleText({ id: 'own' });
  const template = sampleText({ id: 'template', text: 'Title', fillsWithNote: true });
  const { settings } = sampleProject();
  const version = { settings, texts: [template], overlays: [], shapes: [], media: [], facecams: [], framing: [] };
  const project = sampleProject({ texts: [own, template], versions: { look: version } });

  const noted = withNote(withNote(project, 'first'), ' wow ');
  const shown = { text: 'wow', wordsUnderNote: 'Title' };
  expect(noted).toMatchObject({ note: 'wow', texts: [own, shown], versions: { look: { texts: [shown] } } });
  expect(withNote(noted, '  ')).toEqual({ ...noted, note: null });
});
