import { expect, test } from 'vitest';
import { hintKey, keyLabel } from './key-label.ts';

test.each([
  ['Ctrl+Shift+Z', 'Ctrl+Shift+Z', '⇧⌘Z'],
  ['Shift+ArrowLeft', 'Shift+←', '⇧←'],
  ['Ctrl+-', 'Ctrl+−', '⌘−'],
  ['Ctrl++', 'Ctrl++', '⌘+'],
  ['Escape', 'Esc', 'Esc'],
  ['Ctrl+Alt+Shift+Delete', 'Ctrl+Alt+Shift+Delete', '⌥⇧⌘⌦'],
  ['Space', 'Space', 'Space'],
])('%s is labelled %s, and %s on a Mac', (key, pc, mac) => {
  expect([keyLabel(key, 'pc'), keyLabel(key, 'mac')]).toEqual([pc, mac]);
});

test('a Mac hints at the key that its users call Delete', () => {
  expect(hintKey(['Delete', 'Backspace'], 'mac')).toBe('Backspace');
  expect(hintKey(['Delete', 'Backspace'], 'pc')).toBe('Delete');
  expect(hintKey(['Delete'], 'mac')).toBe('Delete');
  expect(hintKey([], 'mac')).toBeUndefined();
});
