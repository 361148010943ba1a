/** A playhead at second 2230 often stands a hair before it, at 2229.9999997. */
const HAIR = 0.001;

export const wholeSeconds = (seconds: number): number => Math.max(0, Math.floor(seconds + HAIR));
