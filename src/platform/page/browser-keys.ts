type Key = Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'shiftKey' | 'altKey' | 'metaKey'>;

const EDITING = /^([acvxyz]|Arrow.*|Home|End|Backspace|Delete|Insert|Enter)$/i;
const EDITING_WITH_SHIFT = /^([vz]|Arrow.*|Home|End)$/i;
/** Closing, quitting, hiding and minimising belong to the system there. */
const MAC_WINDOW = /^[hmqw]$/i;

/** Whether the browser would do something of its own for this key: print, search, zoom, open tabs and so on. */
export function isBrowserKey({ key, ctrlKey, shiftKey, altKey, metaKey }: Key, isMac: boolean): boolean {
  if (/^(F\d+|Browser.*)$/.test(key) || (key === 'Escape' && shiftKey)) return true;
  if (isMac ? metaKey : ctrlKey) {
    if (isMac && MAC_WINDOW.test(key)) return false;
    return !(shiftKey ? EDITING_WITH_SHIFT : EDITING).test(key);
  }
  // Alt with a letter types characters on a Mac; elsewhere it opens the browser's menu.
  return altKey && !isMac;
}
