import { hintKey, type KeyboardKind, keyLabel } from '../../shared/settings/key-label.ts';

/** Decides how keys are labelled and which ones the hints name. */
export const keyboard: KeyboardKind = navigator.userAgent.includes('Macintosh') ? 'mac' : 'pc';

/** A stored shortcut as this keyboard shows it. */
export const shownKey = (key: string) => keyLabel(key, keyboard);

/** The hint for an action, from all of its shortcuts; empty when it has none. */
export function shownHint(keys: readonly string[]): string {
  const key = hintKey(keys, keyboard);
  return key ? shownKey(key) : '';
}
