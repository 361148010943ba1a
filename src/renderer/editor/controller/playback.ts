import type { EditorStore } from './editor-store.ts';
import { everyStep } from './playhead-clock.ts';

export interface PlaybackFacts {
  /** The playhead, in seconds. */
  time: number;
  playing: boolean;
  /** The speed forwards. */
  rate: number;
  /** The speed backwards; 0 while it does not play backwards. */
  reverse: number;
}

const STOPPED = { playing: false, rate: 1, reverse: 0 };
export const PLAYBACK: PlaybackFacts = { time: 0, ...STOPPED };

export interface Playback {
  /** Ends playing in either direction. */
  stop(): void;
  /** Puts the playhead somewhere, and stops. */
  seek(time: number): void;
}

export function playback({ now, set, subscribe }: EditorStore) {
  /** Moves the playhead back on every frame, as fast as `reverse` says, until it is at the start. */
  function playBackwards(speed: number): () => void {
    return everyStep((seconds) => {
      const time = Math.max(0, now().time - seconds * speed);
      set(time === 0 ? { time, reverse: 0 } : { time });
    });
  }

  return {
    stop: () => set(STOPPED),
    seek: (time: number) => set({ ...STOPPED, time }),
    /** Plays backwards whenever the state says so. Answers how to end that. */
    followReverse: () => {
      let speed = 0;
      let cancel = () => {};
      const follow = () => {
        const { reverse } = now();
        if (reverse === speed) return;
        speed = reverse;
        cancel();
        cancel = reverse > 0 ? playBackwards(reverse) : () => {};
      };
      const unsubscribe = subscribe(follow);
      return () => {
        unsubscribe();
        cancel();
      };
    },
  };
}
