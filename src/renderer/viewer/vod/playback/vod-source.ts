/** What fills a VOD's picture, and its sound. Places are the element's own, in seconds. */
export interface VodSource {
  /** The element that is heard. */
  readonly heard: HTMLMediaElement;
  /** How much later the VOD's own time is at a place; null while no picture is loaded there. */
  lead(place: number): number | null;
  /** Lets the elements play, or stand still, as far as they are ready to. */
  follow(isWanted: boolean): void;
  /** Something is missing that should play now. */
  isStalled(): boolean;
  /** Loads nothing more, and keeps little. Without it the source can't wait for the user's return. */
  readonly rest?: () => void;
  readonly goOn?: () => void;
  stop(): void;
  destroy(): void;
}

/** Why a VOD doesn't play: in the words of whatever gave up. */
export interface PlaybackFailure {
  readonly cause: 'error' | 'timeout';
  readonly type?: string | undefined;
  readonly details?: string | undefined;
  /** What the site answered. */
  readonly status?: number | undefined;
}

export const hasNext = (element: HTMLMediaElement) => element.readyState >= HTMLMediaElement.HAVE_FUTURE_DATA;

export function setPlaying(element: HTMLMediaElement, plays: boolean) {
  if (plays && element.paused && !element.ended) element.play().catch(() => {});
  else if (!plays && !element.paused) element.pause();
}
