/*
 * Feeds key combinations written as text, such as `Ctrl+Shift+I`, to `isBrowserKey`, and sorts
 * them into the browser's and the page's, with a separate case for the Mac.
 */
import { expect, test } from 'vitest';
import { isBrowserKey } from './browser-keys.ts';

/**
 * The last part is the key, those before it are the modifiers held.
 */
const press = (text: string, isMac = false) => {
  const parts = text.split('+');
  const held = (name: string) => parts.slice(0, -1).includes(name);
  return isBrowserKey(
    {
      key: parts.at(-1) ?? '',
      ctrlKey: held('Ctrl'),
      shiftKey: held('Shift'),
      altKey: held('Alt'),
      metaKey: held('Cmd'),
    },
    isMac,
  );
};

// `Ctrl+Shift+Delete` belongs here although `Ctrl+Delete` edits: with Shift a shorter list of
// editing keys counts.
test.each(
  'Ctrl+p Ctrl+f Ctrl+r Ctrl+w Ctrl+= Ctrl+Shift+I Ctrl+Shift+Delete Ctrl+F4 Alt+ArrowLeft Shift+Escape F5'.split(' '),
)('%s is the browser’s', (key) => expect(press(key)).toBe(true));

test.each(
  'a Escape Tab Enter ArrowLeft Delete Shift+ArrowLeft Ctrl+c Ctrl+V Ctrl+z Ctrl+Shift+Z Ctrl+ArrowLeft Ctrl+Backspace'.split(
    ' ',
  ),
)('%s is the page’s', (key) => expect(press(key)).toBe(false));

test('on a Mac the command key counts, and the system keeps its own', () => {
  expect(['Cmd+p', 'Cmd+Shift+N', 'Cmd+r'].map((key) => press(key, true))).toEqual([true, true, true]);
  expect(['Cmd+q', 'Cmd+c', 'Ctrl+e', 'Alt+q'].map((key) => press(key, true))).toEqual([false, false, false, false]);
});
