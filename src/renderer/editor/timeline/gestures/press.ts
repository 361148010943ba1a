import type { Project } from '../../../../shared/project/document.ts';

/**
 * What the gestures on blocks go by. It stays as it was when the pointer was pressed, so that no preview feeds back
 * into the next one.
 */
export interface Press {
  /** Every graphic's row is pinned in it. */
  project: Project;
  zoom: number;
  playhead: number;
  snapOn: boolean;
  magnet: boolean;
}

/** How far the pointer has travelled since the press, with what the lanes have scrolled meanwhile. */
export interface Travel {
  seconds: number;
  /** Pixels down. */
  down: number;
  /** Where the pointer is now, in pixels below the ruler. */
  y: number;
}

/** Blocks that hang on the pointer: how far they are drawn from where the shown project has them. */
export interface Held {
  ids: readonly string[];
  dx: number;
  dy: number;
  /** The row that a single one would land on when that is another one; null for a layer that is still to be made. */
  target?: string | null;
}

export interface GestureStep {
  /** What the timeline shows meanwhile. */
  shown: Project;
  /** What letting go makes of the project. The very project of the press when it changes nothing. */
  result: Project;
  held?: Held;
  /** The main track would be left without footage, so letting go changes nothing. */
  refused?: boolean;
}

/** One gesture from its press on; a move may build on the one before. */
export type Gesture = (travel: Travel) => GestureStep;
