import { NAMED_KEYS } from './shortcuts.ts';

/** The keys that are known by their place on a US keyboard, whatever they type elsewhere. */
const CODE_KEYS: Readonly<Record<string, string>> = {
  Equal: '=',
  Minus: '-',
  Period: '.',
  Comma: ',',
  Slash: '/',
  Backslash: '\\',
  BracketLeft: '[',
  BracketRight: ']',
  Semicolon: ';',
  Quote: "'",
  Backquote: '`',
  NumpadAdd: '=',
  NumpadSubtract: '-',
};

/** What a keyboard event tells. */
interface KeyPress {
  readonly key: string;
  readonly code: string;
  readonly ctrlKey: boolean;
  readonly metaKey: boolean;
  readonly altKey: boolean;
  readonly shiftKey: boolean;
}

/** A key press as shortcuts are stored, or null for one that no shortcut can have. */
export function keyOf(press: KeyPress): string | null {
  const key = plainKey(press);
  if (key === null) return null;
  const ctrl = press.ctrlKey || press.metaKey ? 'Ctrl+' : '';
  return `${ctrl}${press.altKey ? 'Alt+' : ''}${press.shiftKey ? 'Shift+' : ''}${key}`;
}

function plainKey({ key, code }: KeyPress): string | null {
  if (/^[a-z]$/i.test(key)) return key.toUpperCase();
  const placed = /^(?:Key([A-Z])|(?:Digit|Numpad)(\d))$/.exec(code);
  if (placed) return placed[1] ?? placed[2] ?? null;
  if (key === ' ') return 'Space';
  return CODE_KEYS[code] ?? (NAMED_KEYS.includes(key) ? key : null);
}
