import { storeOf } from '../../stores/store.ts';
import { type EditorFacts, type EditorState, FIRST_FACTS, stateOf } from './editor-state.ts';

/** Holds the state of one Editor. Whoever acts reads `now()`; whoever shows follows it with `useEditorState`. */
export interface EditorStore {
  now(): EditorState;
  set(change: Partial<EditorFacts>): void;
  subscribe(listener: () => void): () => void;
}

export function editorStore(first: Partial<EditorFacts> = {}): EditorStore {
  const { current, emit, subscribe } = storeOf(stateOf({ ...FIRST_FACTS, ...first }));
  return {
    now: current,
    set: (change) => {
      const state = current();
      const keys = Object.keys(change) as (keyof EditorFacts)[];
      if (keys.every((key) => Object.is(change[key], state[key]))) return;
      emit(stateOf({ ...state, ...change }, state));
    },
    subscribe,
  };
}
