import { setRate, start, timeSearches } from './reel.ts';
import { placeOf, seek } from './seek.ts';

/** How far off, in seconds, an element is left alone. A still one is to show the very frame. */
const DRIFT = { playing: 0.15, still: 0.005 } as const;

/** Keeps a sound or a video beside the main track on its place in its file. */
export interface Follower {
  follow(at: number, playing: boolean, rate: number): void;
  end(): void;
}

export function follower(element: HTMLMediaElement): Follower {
  const search = { took: 0 };
  return {
    follow: (at, playing, rate) => {
      // At the end of its file, where it may be a little before the playhead, it would begin anew.
      if (element.ended && at >= element.duration - (playing ? DRIFT.playing : 0)) return;
      setRate(element, rate);
      if (playing) {
        // A search that is broken off finds nothing, and the playhead goes on while it lasts.
        const isFar = !element.seeking && Math.abs(element.currentTime - at) > DRIFT.playing;
        if (isFar) seek(element, at + search.took * rate);
        start(element);
      } else {
        element.pause();
        if (Math.abs(placeOf(element) - at) > DRIFT.still) seek(element, at);
      }
    },
    end: timeSearches(element, search),
  };
}
