import { followHand } from './wheel-volume.ts';

const ask = () => strovia.naturalScrolling().then(followHand, () => {});

/** Keeps the wheel told whether the system scrolls against the hand: at once, and each time the window is back. */
export function watchScrollDirection() {
  void ask();
  addEventListener('focus', ask);
}
