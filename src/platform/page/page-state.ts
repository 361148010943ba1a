import type { ShellLink } from './link.ts';

/** Changes arrive in bursts while a window is dragged. */
const QUIET_MS = 50;
const POLL_MS = 1000;

/** Tells the main process when the window may have moved or changed its state: it then looks for itself. */
export function reportState(link: ShellLink) {
  let isPlanned = false;
  const report = () => {
    isPlanned = false;
    link.request('@state', [{ focused: document.hasFocus(), elementFullScreen: document.fullscreenElement !== null }]);
  };
  const change = () => {
    if (!isPlanned) setTimeout(report, QUIET_MS);
    isPlanned = true;
  };

  for (const type of ['resize', 'move', 'focus', 'blur']) window.addEventListener(type, change);
  for (const type of ['visibilitychange', 'fullscreenchange']) document.addEventListener(type, change);
  for (const state of ['maximized', 'minimized', 'fullscreen']) {
    matchMedia(`(display-state: ${state})`).addEventListener('change', change);
  }
  // Older browsers don't tell when a window moves.
  if (!('onmove' in window)) {
    let place = '';
    setInterval(() => {
      const now = `${screenX} ${screenY}`;
      if (now !== place) change();
      place = now;
    }, POLL_MS);
  }
  report();
}
