import type { KeyboardKind } from '../../../../shared/settings/key-label.ts';
import type { ShortcutId } from '../../../../shared/settings/shortcuts.ts';
import { keyboard } from '../../../frame/keyboard.ts';
import { useKeyHints } from '../../../frame/keymap.ts';

const SIGNS: Readonly<Record<string, string>> = { Shift: '⇧', Backspace: '⌫', Delete: 'Del' };

/** A key as small as the tools show it: "Ctrl ⇧ Z". A Mac's keys are that small already. */
function shortKeys(keys: string, keyboard: KeyboardKind): string {
  if (keyboard === 'mac') return keys;
  const parts = keys.split(/\+(?=.)/);
  return parts.map((part) => SIGNS[part] ?? part).join(' ');
}

/** Names the key of a command: `hint('redo')`; empty when it has none. */
export function useShortHints(): (id: ShortcutId) => string {
  const hint = useKeyHints();
  return (id) => shortKeys(hint(id), keyboard);
}
