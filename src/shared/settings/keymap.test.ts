/*
 * Checks how a key press becomes a stored key string and how such strings move between actions.
 * The press cases go through keyOf alone; the rest start from a set of changes, run assignKey or
 * removeKey, and read the result back through keymapOf or shortcutFor. Both functions return a new
 * object and leave their argument as it was.
 */
import { describe, expect, it, test } from 'vitest';
import { keyOf } from './key-of.ts';
import { assignKey, defaultKeys, keymapOf, removeKey, shortcutFor } from './keymap.ts';
import { KEY_PATTERN } from './shortcuts.ts';

/**
 * Modifiers are found by substring, so one string can hold several.
 */
const press = (key: string, code: string, held = '') => ({
  key,
  code,
  ctrlKey: held.includes('ctrl'),
  metaKey: held.includes('meta'),
  altKey: held.includes('alt'),
  shiftKey: held.includes('shift'),
});

// A Latin letter in `key` wins over the place of the key, so "z" at KeyW is Z; "я" is no such
// letter, so KeyZ decides.
test.each([
  ['A with Shift', press('A', 'KeyA', 'shift'), 'Shift+A'],
  ['Command and Z', press('z', 'KeyZ', 'meta'), 'Ctrl+Z'],
  ['a letter that Option turns into a sign', press('Ω', 'KeyZ', 'alt'), 'Alt+Z'],
  ['Z on a French keyboard', press('z', 'KeyW'), 'Z'],
  ['the letter of another alphabet', press('я', 'KeyZ'), 'Z'],
  ['1 with Shift', press('!', 'Digit1', 'shift'), 'Shift+1'],
  ['the key beside 0 on a German keyboard', press('ß', 'Minus'), '-'],
  ['5 on the keypad', press('5', 'Numpad5'), '5'],
  ['plus on the keypad', press('+', 'NumpadAdd', 'ctrl'), 'Ctrl+='],
  ['Enter on the keypad', press('Enter', 'NumpadEnter'), 'Enter'],
  ['the space bar', press(' ', 'Space'), 'Space'],
  ['Shift by itself', press('Shift', 'ShiftLeft', 'shift'), null],
  ['times on the keypad', press('*', 'NumpadMultiply'), null],
  ['F13', press('F13', 'F13'), null],
])('%s', (_name, event, key) => {
  expect(keyOf(event)).toBe(key);
});

describe.each(['pc', 'mac'] as const)('the own keys of a %s', (keyboard) => {
  it('are well formed, and each belongs to one action', () => {
    const keys = Object.values(defaultKeys(keyboard)).flat();
    expect(keys.filter((key) => !KEY_PATTERN.test(key))).toEqual([]);
    // A key listed twice would make the set smaller, and shortcutFor would only ever find the
    // first of its actions.
    expect(new Set(keys).size).toBe(keys.length);
    expect(keymapOf({}, keyboard)).toEqual(defaultKeys(keyboard));
  });
});

describe('a key that is given to an action', () => {
  it('is gone from what another has by default, and comes back when it is taken away', () => {
    const changes = assignKey({}, 'split', 'D', null, 'pc');
    expect(changes).toEqual({ split: ['Ctrl+B', 'S', 'D'] });
    // Nothing is stored for duplicate; keymapOf filters D out of its defaults because split's
    // changes hold it.
    expect(keymapOf(changes, 'pc').duplicate).toEqual(['Ctrl+D']);
    expect(shortcutFor(keymapOf(changes, 'pc'), 'D')).toBe('split');
    // What remains, Ctrl+B and S, equals the defaults in the same order, so the entry is dropped
    // altogether.
    expect(removeKey(changes, 'split', 'D', 'pc')).toEqual({});
  });

  it('is taken from an action that was changed, which may end that change', () => {
    const changes = { stop: ['K', 'X'], save: ['X'] };
    // Without X, stop is back at its default K and its entry goes. An empty list is not save's
    // default, so that one stays.
    expect(assignKey(changes, 'render', 'X', 'Ctrl+E', 'pc')).toEqual({ save: [], render: ['X'] });
  });

  it.each([
    ['in place of another of its keys', 'S', 'Ctrl+B', ['S']],
    ['in its own place', 'S', 'S', ['Ctrl+B', 'S']],
    ['once more', 'Ctrl+B', null, ['S', 'Ctrl+B']],
  ])('can be one that it has already: %s', (_name, key, replaced, keys) => {
    // The key is taken out before its place is looked up: S replacing S is no longer found and
    // goes to the end.
    const changes = assignKey({}, 'split', key, replaced, 'pc');
    expect(keymapOf(changes, 'pc').split).toEqual(keys);
  });
});

it('leaves an action without keys when its last one is taken away', () => {
  const changes = removeKey({}, 'stop', 'K', 'mac');
  // The empty list has to be stored, since a missing entry means the defaults.
  expect(changes).toEqual({ stop: [] });
  expect(shortcutFor(keymapOf(changes, 'mac'), 'K')).toBeNull();
});
