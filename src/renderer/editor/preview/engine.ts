import { createContext, useContext, useRef, useSyncExternalStore } from 'react';
import type { Project } from '../../../shared/project/document.ts';
import { sameValue } from '../../../shared/project/same-value.ts';
import { type Store, storeOf } from '../../stores/store.ts';
import { followLoads } from '../../text/finished-loads.ts';
import type { Editor } from '../controller/editor.ts';
import { useEditor } from '../controller/editor-context.ts';
import type { EditorState } from '../controller/editor-state.ts';
import { type Guides, NO_GUIDES } from '../geometry/snapping.ts';
import { type MainPicture, mainPicture } from './playback/main-picture.ts';
import { type NowShowing, nowShowing } from './playback/now-showing.ts';
import { followPlaying } from './playback/player.ts';
import type { Staging } from './playback/staging.ts';
import { awakeWhilePlaying } from './sound/awake-while-playing.ts';
import { type PreviewSound, previewSound } from './sound/preview-sound.ts';

/** What works behind one preview. */
export interface Engine {
  readonly showing: NowShowing;
  readonly main: MainPicture;
  readonly sound: PreviewSound;
  /** The lines that the running gesture sticks to. */
  readonly guides: Store<Guides>;
  /** The text or caption that is typed in where it stands; null for none. */
  readonly typing: Store<string | null>;
  start(): () => void;
}

export function createEngine(editor: Editor): Engine {
  const showing = nowShowing(editor);
  const main = mainPicture(editor, showing);
  const sound = previewSound(editor, showing, main.picture);
  return {
    showing,
    main,
    sound,
    guides: storeOf(NO_GUIDES),
    typing: storeOf<string | null>(null),
    start: () => {
      const stops = [awakeWhilePlaying(editor), main.start(), sound.start(), followPlaying(editor, main)];
      return () => {
        for (const stop of stops) stop();
      };
    },
  };
}

export const EngineContext = createContext<Engine | null>(null);

export function useEngine(): Engine {
  const engine = useContext(EngineContext);
  if (!engine) throw new Error('This stands outside of a preview');
  return engine;
}

/** The moment that the preview shows. */
export interface Moment extends Staging, Omit<EditorState, 'project'> {
  project: Project;
}

/**
 * Follows something that is worked out from the moment on show, and is drawn again only when it says something else.
 * So what stays the same from frame to frame costs nothing while it plays.
 */
export function useMoment<Part>(pick: (moment: Moment) => Part): Part {
  const editor = useEditor();
  const { showing } = useEngine();
  const last = useRef<{ part: Part }>(undefined);
  const subscribe = useRef((listener: () => void) => {
    const stops = [editor.subscribe(listener), showing.subscribe(listener), followLoads(listener)];
    return () => {
      for (const stop of stops) stop();
    };
  });
  return useSyncExternalStore(subscribe.current, () => {
    const state = editor.now();
    if (!state.project && last.current) return last.current.part;
    const part = pick({ ...state, ...showing.now() } as Moment);
    if (!last.current || !sameValue(last.current.part, part)) last.current = { part };
    return last.current.part;
  });
}
