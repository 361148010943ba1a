import { setRate, start } from './reel.ts';
import { placeOf, seek } from './seek.ts';

/** How far off, in seconds, an element is left alone. A still one is to show the very frame. */
const DRIFT = { playing: 0.15, still: 0.005 } as const;

/** Keeps a sound or a video beside the main track on its place in its file. */
export function keepInStep(element: HTMLMediaElement, at: number, playing: boolean, rate: number) {
  // Playing would begin it again.
  if (element.ended && at >= element.duration) return;
  if (Math.abs(placeOf(element) - at) > (playing ? DRIFT.playing : DRIFT.still)) seek(element, at);
  setRate(element, rate);
  if (playing) start(element);
  else element.pause();
}
