import { expect, test } from 'vitest';
import { type TextTarget, textMenuEntries } from './text-menu-entries.ts';

const box = { kind: 'box', hasSelection: true, isEditable: true, hasText: true, isSecret: false } as const;

test.each<[string, TextTarget, boolean, string[]]>([
  ['a box with selected text', box, true, ['cut', 'copy', 'paste', 'selectAll']],
  ['a password', { ...box, isSecret: true }, true, ['paste', 'selectAll']],
  ['a box that is only read', { ...box, isEditable: false }, true, ['copy', 'selectAll']],
  ['an empty box and clipboard', { ...box, hasSelection: false, hasText: false }, false, []],
  ['text of the page', { kind: 'page' }, false, ['copy']],
])('%s offers what can be done', (_, target, canPaste, offered) => {
  const entries = textMenuEntries(target, canPaste);
  expect(entries.filter(({ enabled }) => enabled).map(({ id }) => id)).toEqual(offered);
});
