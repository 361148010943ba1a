import type { KeyboardKind } from './key-label.ts';
import { SHORTCUT_IDS, type ShortcutChanges, type ShortcutId } from './shortcuts.ts';

/** The keys of every action; the first is the one that hints name. */
type Keymap = Readonly<Record<ShortcutId, readonly string[]>>;

const DEFAULT_KEYS: Keymap = {
  playPause: ['Space'],
  playBackward: ['J'],
  stop: ['K'],
  playForward: ['L'],
  frameBack: ['ArrowLeft'],
  frameForward: ['ArrowRight'],
  framesBack: ['Shift+ArrowLeft'],
  framesForward: ['Shift+ArrowRight'],
  previousCut: ['ArrowUp'],
  nextCut: ['ArrowDown'],
  goToStart: ['Home'],
  goToEnd: ['End'],
  undo: ['Ctrl+Z'],
  redo: ['Ctrl+Shift+Z'],
  copy: ['Ctrl+C'],
  cut: ['Ctrl+X'],
  paste: ['Ctrl+V'],
  delete: ['Delete', 'Backspace'],
  selectAll: ['Ctrl+A'],
  deselect: ['Alt+X', 'Escape'],
  split: ['Ctrl+B', 'S'],
  splitAll: ['Ctrl+Shift+B'],
  duplicate: ['Ctrl+D', 'D'],
  trimBefore: ['Q'],
  trimAfter: ['W'],
  addCaption: ['C'],
  addText: ['T'],
  speed: ['Ctrl+R'],
  volumeUp: ['Ctrl+.'],
  volumeDown: ['Ctrl+,'],
  zoomIn: ['Ctrl+='],
  zoomOut: ['Ctrl+-'],
  fitTimeline: ['Shift+Z'],
  snapping: ['N'],
  save: ['Ctrl+S'],
  importMedia: ['Ctrl+I'],
  render: ['Ctrl+E'],
};

/** A Mac has no Home and End on most keyboards, and opens its settings with Command and the comma. */
const MAC_DEFAULTS = {
  goToStart: ['Alt+ArrowLeft', 'Home'],
  goToEnd: ['Alt+ArrowRight', 'End'],
  volumeUp: [']'],
  volumeDown: ['['],
} satisfies Partial<Keymap>;

export const defaultKeys = (keyboard: KeyboardKind): Keymap =>
  keyboard === 'mac' ? { ...DEFAULT_KEYS, ...MAC_DEFAULTS } : DEFAULT_KEYS;

/** A key that the user gave to one action is gone from what the others have by default. */
export function keymapOf(changes: ShortcutChanges, keyboard: KeyboardKind): Keymap {
  const defaults = defaultKeys(keyboard);
  const taken = new Set(Object.values(changes).flat());
  const keys = SHORTCUT_IDS.map((id) => [id, changes[id] ?? defaults[id].filter((key) => !taken.has(key))]);
  return Object.fromEntries(keys);
}

/** When two actions were given one key, the first that is listed has it. */
export const shortcutFor = (keymap: Keymap, key: string): ShortcutId | null =>
  SHORTCUT_IDS.find((id) => keymap[id].includes(key)) ?? null;

/** Keys that are the action's own again are no change any more. */
function withKeys(
  changes: ShortcutChanges,
  id: ShortcutId,
  keys: readonly string[],
  keyboard: KeyboardKind,
): ShortcutChanges {
  const { [id]: _before, ...others } = changes;
  const own = defaultKeys(keyboard)[id];
  const isOwn = keys.length === own.length && keys.every((key, place) => key === own[place]);
  return isOwn ? others : { ...others, [id]: [...keys] };
}

/** Gives the key to this action alone, in the place of another of its keys or at the end. */
export function assignKey(
  changes: ShortcutChanges,
  id: ShortcutId,
  key: string,
  replaced: string | null,
  keyboard: KeyboardKind,
): ShortcutChanges {
  const others = SHORTCUT_IDS.filter((other) => other !== id && changes[other]?.includes(key));
  const freed = others.reduce((now, other) => withKeys(now, other, without(changes[other], key), keyboard), changes);
  const keys = without(keymapOf(changes, keyboard)[id], key);
  const place = replaced === null ? -1 : keys.indexOf(replaced);
  return withKeys(freed, id, place < 0 ? [...keys, key] : keys.with(place, key), keyboard);
}

export const removeKey = (changes: ShortcutChanges, id: ShortcutId, key: string, keyboard: KeyboardKind) =>
  withKeys(changes, id, without(keymapOf(changes, keyboard)[id], key), keyboard);

const without = (keys: readonly string[] | undefined, key: string) => keys?.filter((other) => other !== key) ?? [];
