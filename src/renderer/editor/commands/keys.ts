import { keyOf } from '../../../shared/settings/key-of.ts';
import { shortcutFor } from '../../../shared/settings/keymap.ts';
import type { ShortcutId } from '../../../shared/settings/shortcuts.ts';
import { keymapNow } from '../../frame/keymap.ts';
import type { Editor } from '../controller/editor.ts';
import { importPasted } from '../files/import-files.ts';
import { startRender } from '../hand-off/start-render.ts';
import { paste } from './copying.ts';
import { nudge } from './nudge.ts';
import { ownsArrow, ownsKeys } from './owns-keys.ts';
import { perform } from './perform.ts';

/** What a key does again and again while it is held. All else happens once: it would fill the timeline and the queue. */
const GOES_ON: ReadonlySet<ShortcutId> = new Set([
  ...(['frameBack', 'frameForward', 'framesBack', 'framesForward', 'previousCut', 'nextCut'] as const),
  ...(['undo', 'redo', 'volumeUp', 'volumeDown', 'zoomIn', 'zoomOut'] as const),
]);

/** Hears every key before any control does, and takes those that are commands. Answers how to end that. */
export function listenForKeys(editor: Editor): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  /** The paste key was pressed, and no paste event has come of it yet. */
  let pasteKey = false;

  function onKey(event: KeyboardEvent) {
    const key = keyOf(event);
    const target = event.target instanceof Element ? event.target : document.body;
    if (key === null || ownsKeys(target) || ownsArrow(target, key)) return;
    const command = shortcutFor(keymapNow(), key);
    if (editor.now().project === null) {
      if (command === 'render') startRender(editor);
      return;
    }
    const isDone = event.repeat && command !== null && !GOES_ON.has(command);
    if (!nudge(editor, key) && !isDone) {
      if (command === 'paste') waitForPaste();
      if (command === null || command === 'paste' || !perform(editor, command, target)) return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  /** The system's clipboard comes first: only when its paste event brings no files are copied items meant. */
  function waitForPaste() {
    pasteKey = true;
    setTimeout(() => {
      if (pasteKey) paste(editor);
      pasteKey = false;
    });
  }

  function onPaste(event: ClipboardEvent) {
    const byKey = pasteKey;
    pasteKey = false;
    const isOurs = event.target instanceof Element && !ownsKeys(event.target) && !document.querySelector(':modal');
    if (event.defaultPrevented || !isOurs || editor.now().project === null) return;
    const files = [...(event.clipboardData?.files ?? [])];
    if (files.length > 0) event.preventDefault();
    importPasted(editor, files).then((taken) => {
      if (byKey && !taken) paste(editor);
    });
  }

  addEventListener('keydown', onKey, { capture: true, signal });
  document.addEventListener('paste', onPaste, { signal });
  return () => listening.abort();
}
