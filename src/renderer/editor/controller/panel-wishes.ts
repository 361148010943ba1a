import type { EditorStore } from './editor-store.ts';

type ProjectTab = 'project' | 'templates' | 'transitions';

/** Shows a tab of the project panel. */
export const showProjectTab = ({ now, set }: EditorStore, tab: ProjectTab) =>
  set(now().design ? { designTab: tab } : { projectTab: tab });

/** What one panel wants another to show. */
export interface PanelFacts {
  inspectorTab: 'properties' | 'captions';
  /** The inspector is to put the keyboard on the clip's speed. */
  focusSpeed: boolean;
  /** Of the project panel. While a template is designed it shows another one, and goes back to this. */
  projectTab: ProjectTab;
  designTab: ProjectTab;
  /** The fonts dialog is open: for whom, and with what typed into its search. */
  choosingFont: { readonly query: string; readonly apply: (family: string) => void } | null;
  /** The dialog that asks where the render goes shows. */
  choosingRender: boolean;
  /** A file is dragged over the window, or out of the media panel. */
  mediaDragging: boolean;
}

export const PANELS: PanelFacts = {
  inspectorTab: 'properties',
  focusSpeed: false,
  projectTab: 'project',
  designTab: 'project',
  choosingFont: null,
  choosingRender: false,
  mediaDragging: false,
};
