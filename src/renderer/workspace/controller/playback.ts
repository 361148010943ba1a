import type { EditorStore } from './editor-store.ts';

export interface Playback {
  /** Ends playing in either direction. */
  stop(): void;
  /** Puts the playhead somewhere, and stops. */
  seek(time: number): void;
}

export function playback({ set }: EditorStore): Playback {
  const stopped = { playing: false, rate: 1, reverse: 0 };
  return {
    stop: () => set(stopped),
    seek: (time) => set({ ...stopped, time }),
  };
}
