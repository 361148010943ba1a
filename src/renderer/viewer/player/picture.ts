import './picture.css';
import type { Player } from './player.ts';

/** How long a picture that has given way stays under the new one, until that one is drawn. */
const COVER_MS = 120;

/** An element that screens place where they like, with a player in it that others can take the place of. */
export interface Picture {
  readonly element: HTMLElement;
  player(): Player | null;
  /** Gives a player that still loads its place, out of sight under the one that shows. */
  prepare(next: Player): void;
  /** Shows the prepared player and ends the one before. */
  show(next: Player): void;
  setSound(level: number, on: boolean): void;
  isPaused(): boolean;
  /** The user wants it to stand still, or to go on where a live broadcast is by now. */
  setPaused(paused: boolean): void;
  destroy(): void;
}

export function createPicture(): Picture {
  const element = document.createElement('div');
  element.className = 'sv-picture';
  let shown: Player | null = null;
  let sound = { level: 1, on: false };
  let isPaused = false;
  const applySound = () => {
    if (!shown) return;
    shown.video.volume = sound.level;
    shown.video.muted = !sound.on;
  };
  return {
    element,
    player: () => shown,
    prepare: (next) => element.prepend(next.video),
    show: (next) => {
      const before = shown;
      shown = next;
      if (!isPaused) next.video.play().catch(() => {});
      applySound();
      if (!before) return;
      before.video.muted = true;
      before.video.pause();
      setTimeout(() => before.destroy(), COVER_MS);
    },
    setSound: (level, on) => {
      sound = { level, on };
      applySound();
    },
    isPaused: () => isPaused,
    setPaused: (paused) => {
      isPaused = paused;
      if (paused) shown?.video.pause();
      else shown?.resume();
    },
    destroy: () => {
      shown?.destroy();
      shown = null;
      element.remove();
    },
  };
}
