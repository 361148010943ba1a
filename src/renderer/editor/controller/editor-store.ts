import { type EditorFacts, type EditorState, FIRST_FACTS, stateOf } from './editor-state.ts';

/** Holds the state of one Editor. Whoever acts reads `now()`; whoever shows follows it with `useEditorState`. */
export interface EditorStore {
  now(): EditorState;
  set(change: Partial<EditorFacts>): void;
  subscribe(listener: () => void): () => void;
}

export function editorStore(first: Partial<EditorFacts> = {}): EditorStore {
  let state = stateOf({ ...FIRST_FACTS, ...first });
  const listeners = new Set<() => void>();
  return {
    now: () => state,
    set: (change) => {
      const keys = Object.keys(change) as (keyof EditorFacts)[];
      if (keys.every((key) => Object.is(change[key], state[key]))) return;
      state = stateOf({ ...state, ...change }, state);
      for (const listener of listeners) listener();
    },
    subscribe: (listener) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
