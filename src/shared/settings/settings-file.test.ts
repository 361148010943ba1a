/*
 * Checks that settingsFromFile makes complete settings of whatever was stored, and that
 * applySettingsPatch refuses a bad change instead of repairing it. The reading cases share one set
 * of defaults and look at the two halves of the result separately: `value` for what was read,
 * `isWhole` for whether something was lost on the way.
 */
import { expect, test } from 'vitest';
import { applySettingsPatch, defaultSettings } from './app-settings.ts';
import { settingsFromFile } from './settings-file.ts';

const defaults = defaultSettings('/videos/Strovia', false, false);
const load = (raw: unknown) => settingsFromFile(raw, defaults).value;

// An empty record counts as new just as a non-record does, so the layout and theme come from the
// defaults and not from the "standard" and "glint" given to older documents.
test.each([undefined, null, [], 7, {}])('%j gives the settings of a new computer', (raw) => {
  expect(load(raw)).toStrictEqual(defaults);
});

// Only the fields named in the last column are compared. A document without a version is read as
// version 1, where a clipReceiptSeconds of 0 becomes 30; version 2 keeps its 0. Of the two entries
// called "mine", the first has no accent and is passed over; the second has mono's own accent,
// which is stored as null. With the unknown base "neon" the custom accent is ignored too. Among
// the shortcuts, "fly" is no action, redo has five keys where four are allowed, and cut has its
// modifiers in the wrong order.
test.each<[string, object, object]>([
  [
    'the first version',
    { version: 1, clipReceiptSeconds: 0, pictureInPicture: false },
    { version: 3, clipReceiptSeconds: 30, pictureInPicture: true, editorLayout: 'standard', theme: 'glint' },
  ],
  ['no version', { clipReceiptSeconds: 0 }, { clipReceiptSeconds: 30 }],
  [
    'the second version',
    { version: 2, clipReceiptSeconds: 0, pictureInPicture: false },
    { clipReceiptSeconds: 0, pictureInPicture: true },
  ],
  ['this version', { version: 3, pictureInPicture: false, theme: 'flat' }, { pictureInPicture: false, theme: 'flat' }],
  ['a bad key', { captureSeconds: 45, afterClip: 'show' }, { captureSeconds: 30, afterClip: 'show' }],
  ['a retired theme', { theme: 'original', accent: '#ABCDEF' }, { theme: 'glint', accent: null }],
  ['an old look', { rowStyle: 'cards', accent: '#abcdef' }, { theme: 'glint', accent: '#abcdef' }],
  [
    "a theme of one's own with its base's accent",
    { theme: 'mine', customThemes: [7, { id: 'mine' }, { id: 'mine', accent: '#fafafa', basedOn: 'mono' }] },
    { theme: 'mono', accent: null },
  ],
  [
    "a theme of one's own",
    { theme: 'mine', accent: '#000000', customThemes: [{ id: 'mine', accent: '#123456', basedOn: 'original' }] },
    { theme: 'glint', accent: '#123456' },
  ],
  [
    "a theme of one's own on nothing known",
    { theme: 'mine', accent: '#000000', customThemes: [{ id: 'mine', accent: '#123456', basedOn: 'neon' }] },
    { theme: 'glint', accent: '#000000' },
  ],
  [
    'shortcuts that are no longer valid',
    { shortcuts: { undo: ['Ctrl+Shift+U'], fly: ['F'], redo: ['1', '2', '3', '4', '5'], cut: ['Shift+Ctrl+X'] } },
    { shortcuts: { undo: ['Ctrl+Shift+U'] } },
  ],
])('%s reads as what it meant', (_, raw, expected) => {
  expect(load(raw)).toMatchObject(expected);
});

// Stored fields that the settings no longer have, such as rowStyle, are no loss, and the
// comparison is made after migration. Shortcuts are stricter: they are compared as a whole, so the
// unknown "fly" counts.
test.each<[string, object, isWhole: boolean]>([
  [
    'an old profile',
    { version: 1, pictureInPicture: false, rowStyle: 'cards', overlayLook: { phone: 'android' } },
    true,
  ],
  ['the settings as they are stored', defaults, true],
  ['a choice of a newer release', { ...defaults, captureSeconds: 45 }, false],
  ['a shortcut of a newer release', { ...defaults, shortcuts: { undo: ['U'], fly: ['F'] } }, false],
  ['a damaged detail', { ...defaults, overlayDetails: { likes: -1 } }, false],
])('%s: is it understood whole? %o', (_, raw, isWhole) => {
  expect(settingsFromFile(raw, defaults).isWhole).toBe(isWhole);
});

test('the overlay keeps each field and flag that is sound', () => {
  const { overlayLook, overlayDetails } = load({
    overlayLook: { phone: 'pager', text: 'bars', parts: { reels: { audio: true, song: 'loud' }, shorts: [] } },
    overlayDetails: { name: 'Ann', likes: -1, picture: '../secret.png', colour: 'red' },
  });
  // "pager" and "loud" each fall back alone, while the valid values beside them stay.
  expect(overlayLook).toMatchObject({ phone: 'iphone', text: 'bars', parts: { reels: { audio: true, song: true } } });
  expect(overlayLook.parts.shorts).toEqual(defaults.overlayLook.parts.shorts);
  // Strict equality also shows that the unknown "colour" is dropped. The picture is refused
  // because its name may hold no slash.
  expect(overlayDetails).toStrictEqual({ ...defaults.overlayDetails, name: 'Ann' });
});

test('a change is taken whole or not at all', () => {
  // An undefined field must leave the current theme in place, not overwrite it.
  expect(applySettingsPatch(defaults, { captureSeconds: 60, theme: undefined })).toStrictEqual({
    ...defaults,
    captureSeconds: 60,
  });
  const looks = { ...defaults.overlayLook, parts: { tiktok: {} } };
  // A captureSeconds of 45 is replaced by the default when read from a file, but here it throws.
  for (const bad of [{ captureSeconds: 45 }, { version: 3 }, { colour: 'red' }, { overlayLook: looks }, [], null]) {
    expect(() => applySettingsPatch(defaults, bad), JSON.stringify(bad)).toThrow();
  }
});
