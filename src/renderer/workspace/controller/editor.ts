import { startHistory } from '../edits/history.ts';
import { type Editing, editing } from './editing.ts';
import { type EditorStore, editorStore } from './editor-store.ts';
import { type ItemChanges, itemChanges } from './item-changes.ts';
import { type Notes, notes } from './notes.ts';
import { type Playback, playback } from './playback.ts';
import { pointerWatch } from './pointer-watch.ts';
import { type Saving, saving } from './saving.ts';
import { type Selecting, selecting } from './selecting.ts';

/** What the Editor's panels work with; each part is told in the module that makes it. */
export interface Editor extends EditorStore, Editing, Selecting, Playback, Notes, ItemChanges, Saving {
  /** Opens the project and listens for as long as the screen shows. Answers how to end it. */
  start(): () => void;
}

export function createEditor(): Editor {
  const store = editorStore();
  const pointer = pointerWatch();
  const doors = editing(store, pointer);
  const { follow: followSaves, ...saves } = saving(store);
  return {
    ...store,
    ...doors,
    ...selecting(store),
    ...playback(store),
    ...notes(store),
    ...itemChanges(store, doors),
    ...saves,
    start: () => {
      let ended = false;
      const stops = [pointer.listen(), followSaves()];
      strovia.getProject().then((project) => {
        if (!ended) doors.replaceHistory(startHistory(project));
      });
      return () => {
        ended = true;
        for (const stop of stops) stop();
      };
    },
  };
}
