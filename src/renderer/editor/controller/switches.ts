/** How edits behave, as the user has switched it. */
export interface SwitchFacts {
  /** Drags on the timeline stick to edges and to the playhead. */
  snapOn: boolean;
  /** The main track closes its gaps by itself. */
  magnet: boolean;
  /** Corners resize pictures and shapes in proportion. */
  linked: boolean;
}

export const SWITCHES: SwitchFacts = { snapOn: true, magnet: true, linked: true };
