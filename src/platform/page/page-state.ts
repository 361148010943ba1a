import type { ShellLink } from './link.ts';

/** Changes arrive in bursts, and a window that changes its state has its old size for a moment. */
const QUIET_MS = 100;
const POLL_MS = 1000;

/** Tells the main process when the window may have moved or changed its state: it then looks for itself. */
export function reportState(link: ShellLink) {
  let planned: ReturnType<typeof setTimeout> | undefined;
  const report = () => {
    link.request('@state', [{ focused: document.hasFocus(), elementFullScreen: document.fullscreenElement !== null }]);
  };
  const change = () => {
    clearTimeout(planned);
    planned = setTimeout(report, QUIET_MS);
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
