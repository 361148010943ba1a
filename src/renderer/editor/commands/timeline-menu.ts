import { isOffered } from '../../../shared/facecams/blocks.ts';
import { findItem, isFootage, laneItems } from '../../../shared/project/queries.ts';
import { clipEnd } from '../../../shared/project/time.ts';
import type { ShortcutId } from '../../../shared/settings/shortcuts.ts';
import { shownHint } from '../../frame/keyboard.ts';
import { keymapNow } from '../../frame/keymap.ts';
import { type ContextMenuItem, openContextMenu } from '../../widgets/context-menu.tsx';
import { menuPoint } from '../../widgets/menu-place.ts';
import { shortcutMessages } from '../../words/shortcut-messages.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { ignoreFacecam, takeUpFacecam } from '../facecams/choose-facecam.ts';
import { facecamMessages } from '../facecams/facecam-messages.ts';
import { removable } from './cutting.ts';
import { perform } from './perform.ts';

type Press = Parameters<typeof menuPoint>[0];
type Entry = Pick<ContextMenuItem, 'enabled' | 'groupStart' | 'danger'> & { id: ShortcutId };

/** Opens the menu of a timeline item at the pointer, or that of the empty timeline. */
export function openTimelineMenu(editor: Editor, itemId: string | null, event: Press) {
  const items = itemId === null ? commands(editor, emptyEntries(editor)) : itemMenu(editor, itemId);
  if (items.length > 0) openContextMenu({ at: menuPoint(event), items });
}

function commands(editor: Editor, entries: Entry[]): ContextMenuItem[] {
  const [t, keymap] = [words(), keymapNow()];
  return entries.map((entry) => ({
    ...entry,
    label: t(shortcutMessages[entry.id]),
    keys: shownHint(keymap[entry.id]),
    run: () => perform(editor, entry.id),
  }));
}

function emptyEntries({ now }: Editor): Entry[] {
  const { project, copied } = now();
  return [
    { id: 'paste', enabled: copied.length > 0 },
    { id: 'selectAll', enabled: project !== null && laneItems(project).length > 0 },
    { id: 'addCaption', enabled: true, groupStart: true },
    { id: 'addText', enabled: true },
  ];
}

function itemMenu(editor: Editor, id: string): ContextMenuItem[] {
  const { project, selection, copied, time } = editor.now();
  const found = project && findItem(project, id);
  if (!found) return [];
  if (!selection.includes(id)) editor.select(id);
  if (found.lane === 'facecams' && isOffered(project, found.item)) return suggestionMenu(editor, id);
  const canGo = removable(editor.now()).length > 0;
  const isCut = found.item.start < time && time < clipEnd(found.item);
  return commands(editor, [
    { id: 'cut', enabled: canGo },
    { id: 'copy', enabled: true },
    { id: 'paste', enabled: copied.length > 0 },
    { id: 'duplicate', enabled: true },
    { id: 'split', enabled: isCut, groupStart: true },
    { id: 'trimBefore', enabled: isCut },
    { id: 'trimAfter', enabled: isCut },
    { id: 'speed', enabled: found.lane === 'video' && isFootage(project, found.item) },
    { id: 'delete', enabled: canGo, groupStart: true, danger: true },
  ]);
}

/** A facecam that was only found can be taken or left. */
function suggestionMenu(editor: Editor, id: string): ContextMenuItem[] {
  const t = words();
  return [
    { id: 'use', label: t(facecamMessages.use), enabled: true, run: () => takeUpFacecam(editor, id, 'menu') },
    {
      id: 'ignore',
      label: t(facecamMessages.ignore),
      enabled: true,
      danger: true,
      run: () => ignoreFacecam(editor, id, 'menu'),
    },
  ];
}
