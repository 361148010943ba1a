/** What is cut out of a VOD, in its seconds. */
export interface Stretch {
  readonly from: number;
  readonly to: number;
}

export interface CutOptions {
  readonly signal: AbortSignal;
  /** For what is needed on the way. */
  readonly folder: string;
  /** Hears the share that has arrived. */
  readonly onProgress: (share: number) => void;
}

const USUAL_FPS = 30;
const JUST_AFTER = 0.001;

/** What stands on the screen began before the playhead: the clip is to begin with it. */
export function fromShownFrame({ from, to }: Stretch, fps: number | null): Stretch {
  const start = Math.max(0, from + JUST_AFTER - 1 / (fps ?? USUAL_FPS));
  return { from: start, to: start + to - from };
}
