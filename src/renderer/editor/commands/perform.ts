import type { ShortcutId } from '../../../shared/settings/shortcuts.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { clampZoom } from '../controller/timeline-view.ts';
import { importFiles } from '../files/import-files.ts';
import { startRender } from '../hand-off/start-render.ts';
import { addText } from './adding.ts';
import { addCaption } from './captions.ts';
import { commandMessages } from './command-messages.ts';
import { copy, cut, paste, selectAll } from './copying.ts';
import { deleteSelection, duplicate, split, splitAll, trimAtPlayhead } from './cutting.ts';
import {
  playBackward,
  playForward,
  playPause,
  stepFrames,
  toEnd,
  toNextCut,
  toPreviousCut,
  toStart,
} from './playing.ts';
import { focusSpeed } from './speed.ts';
import { changeVolume } from './volume.ts';

/** The target is what the key press went to; a menu has none. The answer false leaves the key to the page. */
type Command = (editor: Editor, target: Element | null) => unknown;

const zoomBy =
  (factor: number): Command =>
  ({ now, set }) =>
    set({ zoom: clampZoom(Math.round(now().zoom * factor)) });

const COMMANDS: Readonly<Record<ShortcutId, Command>> = {
  playPause,
  playBackward,
  playForward,
  stop: ({ stop }) => stop(),
  frameBack: stepFrames(-1),
  frameForward: stepFrames(1),
  framesBack: stepFrames(-5),
  framesForward: stepFrames(5),
  previousCut: toPreviousCut,
  nextCut: toNextCut,
  goToStart: toStart,
  goToEnd: toEnd,

  undo: ({ undo }) => undo(),
  redo: ({ redo }) => redo(),
  copy,
  cut,
  paste,
  // The boxes of cams delete themselves.
  delete: (editor, target) => !target?.closest('[data-owns-delete]') && deleteSelection(editor),
  selectAll,
  deselect: ({ select }) => select(null),
  split,
  splitAll,
  duplicate,
  trimBefore: trimAtPlayhead('start'),
  trimAfter: trimAtPlayhead('end'),
  addCaption,
  addText,
  speed: focusSpeed,
  volumeUp: changeVolume(0.1),
  volumeDown: changeVolume(-0.1),

  zoomIn: zoomBy(1.25),
  zoomOut: zoomBy(0.8),
  fitTimeline: ({ set }) => set({ fitWanted: true }),
  snapping: ({ now, set, notify }) => {
    const snapOn = !now().snapOn;
    set({ snapOn });
    notify(words()(snapOn ? commandMessages.snappingOn : commandMessages.snappingOff));
  },
  save: ({ saveNow }) => saveNow(),
  importMedia: (editor) => importFiles(editor),
  render: startRender,
};

/** Runs a command on the Editor as it is now. Answers whether it applied, also when it found nothing to change. */
export function perform(editor: Editor, id: ShortcutId, target: Element | null = null): boolean {
  return editor.now().project !== null && COMMANDS[id](editor, target) !== false;
}
