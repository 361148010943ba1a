/** How one of two elements stands that play a VOD together. */
interface Half {
  readonly time: number;
  readonly isSeeking: boolean;
  /** It has enough to go on. */
  readonly isReady: boolean;
}

/** Farther apart, lips and voice no longer belong together. */
const DRIFT_SECONDS = 0.25;

/** Whether the sound has to jump to the picture, and whether both may play. */
export function splitStep(picture: Half, sound: Half, isWanted: boolean): { jump: boolean; play: boolean } {
  const isSeeking = picture.isSeeking || sound.isSeeking;
  const jump = !isSeeking && Math.abs(picture.time - sound.time) > DRIFT_SECONDS;
  return { jump, play: isWanted && !jump && !isSeeking && picture.isReady && sound.isReady };
}
