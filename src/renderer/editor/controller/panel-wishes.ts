/** What one panel wants another to show. */
export interface PanelFacts {
  inspectorTab: 'properties' | 'captions';
  /** The inspector is to put the keyboard on the clip's speed. */
  focusSpeed: boolean;
  /** Grows with every wish to see the tab of transitions. */
  transitionsRequest: number;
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
  transitionsRequest: 0,
  choosingFont: null,
  choosingRender: false,
  mediaDragging: false,
};
