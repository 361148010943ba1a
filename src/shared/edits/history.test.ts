import { expect, test } from 'vitest';
import { sampleProject } from '../project/samples.ts';
import { inEverySnapshot, redo, startHistory, undo, withEdit } from './history.ts';

const step = (name: string) => sampleProject({ name });

test('undo and redo walk the very snapshots, and an edit ends the redo list', () => {
  const [first, second, third] = [step('1'), step('2'), step('3')] as const;
  const history = withEdit(withEdit(startHistory(first), second), third);
  const back = undo(undo(history));
  expect(back.present).toBe(first);
  expect(undo(back)).toBe(back);
  expect(redo(redo(back))).toEqual(history);
  expect(withEdit(back, first)).toBe(back);
  const edited = withEdit(back, step('other'));
  expect(redo(edited)).toBe(edited);
});

test('the oldest steps drop out past the limit', () => {
  let history = startHistory(step('opened'));
  for (let edit = 1; edit <= 121; edit++) history = withEdit(history, step(`${edit}`));
  for (let back = 0; back < 130; back++) history = undo(history);
  expect(history.present.name).toBe('1');
  expect(history.future).toHaveLength(120);
});

test('a late fact holds in every step', () => {
  const history = undo(withEdit(withEdit(startHistory(step('1')), step('2')), step('3')));
  const noted = inEverySnapshot(history, (project) => ({ ...project, note: 'late' }));
  expect([undo(noted), noted, redo(noted)].map(({ present }) => `${present.name} ${present.note}`)).toEqual([
    '1 late',
    '2 late',
    '3 late',
  ]);
});
