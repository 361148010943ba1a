/** Shortcuts as a keyboard shows them, from the form in which they are stored: "Ctrl+Shift+Z". */

export type KeyboardKind = 'mac' | 'pc';

const NAMES: Readonly<Record<string, string>> = {
  ArrowLeft: '←',
  ArrowRight: '→',
  ArrowUp: '↑',
  ArrowDown: '↓',
  Escape: 'Esc',
  '-': '−',
};
const MAC_NAMES: Readonly<Record<string, string>> = { ...NAMES, Backspace: '⌫', Delete: '⌦', Enter: '↩' };
const MAC_MODIFIERS = { Alt: '⌥', Shift: '⇧', Ctrl: '⌘' };

export function keyLabel(key: string, keyboard: KeyboardKind): string {
  const parts = key.split(/\+(?=.)/);
  if (keyboard === 'pc') return parts.map((part) => NAMES[part] ?? part).join('+');
  const last = parts.pop() ?? '';
  const held = Object.entries(MAC_MODIFIERS).filter(([modifier]) => parts.includes(modifier));
  return [...held.map(([, sign]) => sign), MAC_NAMES[last] ?? last].join('');
}

/** The key to name in a hint. A Mac's keyboard says Delete where the others say Backspace. */
export function hintKey(keys: readonly string[], keyboard: KeyboardKind): string | undefined {
  const [first] = keys;
  const backspace = first?.replace(/Delete$/, 'Backspace');
  return keyboard === 'mac' && backspace && keys.includes(backspace) ? backspace : first;
}
