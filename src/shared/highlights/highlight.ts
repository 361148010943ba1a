export const HIGHLIGHT_LEVELS = ['very-likely', 'likely', 'maybe'] as const;
export type HighlightLevel = (typeof HIGHLIGHT_LEVELS)[number];

/** A moment worth a clip. Times are seconds of the VOD. */
export interface Highlight {
  /** The moment itself, between the ends of the clip. */
  readonly time: number;
  readonly level: HighlightLevel;
  readonly start: number;
  readonly end: number;
}

/** "audience": the list was made from the clips that viewers took. */
export type HighlightsFinder = 'audience';
