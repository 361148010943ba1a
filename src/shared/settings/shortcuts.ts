import { z } from 'zod';

/** The Editor's keyboard actions by their groups, all in the order in which they are listed. */
export const SHORTCUT_GROUPS = {
  Playback: [
    'playPause',
    'playBackward',
    'stop',
    'playForward',
    'frameBack',
    'frameForward',
    'framesBack',
    'framesForward',
    'previousCut',
    'nextCut',
    'goToStart',
    'goToEnd',
  ],
  Editing: [
    'undo',
    'redo',
    'copy',
    'cut',
    'paste',
    'delete',
    'selectAll',
    'deselect',
    'split',
    'splitAll',
    'duplicate',
    'trimBefore',
    'trimAfter',
    'addCaption',
    'addText',
    'speed',
    'volumeUp',
    'volumeDown',
  ],
  Timeline: ['zoomIn', 'zoomOut', 'fitTimeline', 'snapping'],
  Project: ['save', 'importMedia', 'render'],
} as const;

const { Playback, Editing, Timeline, Project } = SHORTCUT_GROUPS;
export const SHORTCUT_IDS = [...Playback, ...Editing, ...Timeline, ...Project] as const;
export type ShortcutId = (typeof SHORTCUT_IDS)[number];

const SYMBOLS = ['=', '-', '.', ',', '/', '\\', '[', ']', ';', "'", '`'] as const;
export const NAMED_KEYS = [
  ...['Space', 'Enter', 'Tab', 'Escape', 'Delete', 'Backspace', 'Insert', 'Home', 'End', 'PageUp', 'PageDown'],
  ...['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown'],
  ...['F1', 'F2', 'F3', 'F4', 'F5', 'F6', 'F7', 'F8', 'F9', 'F10', 'F11', 'F12'],
];

const symbols = SYMBOLS.map((symbol) => `\\${symbol}`).join('');
/** One key press with its modifiers, as "Ctrl+Shift+Z". */
export const KEY_PATTERN = new RegExp(`^(Ctrl\\+)?(Alt\\+)?(Shift\\+)?([A-Z0-9${symbols}]|${NAMED_KEYS.join('|')})$`);
const KeySchema = z.string().regex(KEY_PATTERN);

/** The keys that the user changed: each list replaces an action's own keys, and an empty one takes them away. */
export const ShortcutChangesSchema = z.partialRecord(z.enum(SHORTCUT_IDS), z.array(KeySchema).max(4));
export type ShortcutChanges = z.infer<typeof ShortcutChangesSchema>;

/** Keeps the changes that are valid by themselves. */
export function cleanShortcuts(stored: unknown): ShortcutChanges {
  if (typeof stored !== 'object' || stored === null || Array.isArray(stored)) return {};
  const sound = Object.entries(stored).filter(([id, keys]) => ShortcutChangesSchema.safeParse({ [id]: keys }).success);
  return Object.fromEntries(sound);
}
