/** What the decisions about a media element go by; the element itself will do. */
export type Film = Pick<HTMLMediaElement, 'currentTime' | 'paused' | 'seeking' | 'ended' | 'readyState' | 'error'>;

/** The current frame is there to be drawn. */
export const hasFrame = ({ readyState, seeking }: Pick<Film, 'readyState' | 'seeking'>) => readyState >= 2 && !seeking;
