import { keymapOf } from '../../shared/settings/keymap.ts';
import type { ShortcutId } from '../../shared/settings/shortcuts.ts';
import { settingsNow, useSettings } from '../stores/settings-store.ts';
import { keyboard, shownHint } from './keyboard.ts';

/** The user's keys, as the settings stand. */
export const keymapNow = () => keymapOf(settingsNow()?.shortcuts ?? {}, keyboard);

/** Names the key of a command, for tool tips: `hint('split')`; empty when it has none. */
export function useKeyHints(): (id: ShortcutId) => string {
  const [settings] = useSettings();
  const keymap = keymapOf(settings?.shortcuts ?? {}, keyboard);
  return (id) => shownHint(keymap[id]);
}
