import { createContext, useContext, useSyncExternalStore } from 'react';
import type { Project } from '../../../shared/project/document.ts';
import type { Editor } from './editor.ts';
import type { EditorState } from './editor-state.ts';

export const EditorContext = createContext<Editor | null>(null);

/** The Editor that a panel stands in, for what the panel does. */
export function useEditor(): Editor {
  const editor = useContext(EditorContext);
  if (!editor) throw new Error('This stands outside of an Editor');
  return editor;
}

/**
 * Follows a part of the Editor's state, and is drawn again only when that part is another one. The function must pick
 * something that is there, or work out a plain value: `useEditorState(({ zoom }) => zoom)`.
 */
export function useEditorState<Part>(pick: (state: EditorState) => Part): Part {
  const editor = useEditor();
  return useSyncExternalStore(editor.subscribe, () => pick(editor.now()));
}

/** The project on screen. Panels stand only in an Editor that has one. */
export function useProject(): Project {
  const project = useEditorState((state) => state.project);
  if (!project) throw new Error('No project is open');
  return project;
}
