import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { BUILT_IN_THEMES } from '../../shared/settings/choices.ts';
import { ThemeCards } from './theme-cards.tsx';

const ignore = () => {};

/** Lays the theme cards out once, unseen, so that Settings opens with their typefaces and pictures in place. */
export function warmUpThemeCards(again = true) {
  const host = document.createElement('div');
  host.ariaHidden = 'true';
  host.inert = true;
  Object.assign(host.style, {
    position: 'fixed',
    inset: '0 auto auto 0',
    width: '1200px',
    height: '0',
    visibility: 'hidden',
    pointerEvents: 'none',
    contain: 'strict',
  });
  document.body.append(host);
  const root = createRoot(host);
  try {
    flushSync(() => root.render(<ThemeCards picked={BUILT_IN_THEMES[0]} accent={null} onPick={ignore} />));
    host.getBoundingClientRect();
  } finally {
    root.unmount();
    host.remove();
  }
  const loading = [...document.fonts].filter((face) => face.status === 'loading');
  if (!again || !loading.length) return;
  Promise.allSettled(loading.map((face) => face.loaded)).then(() =>
    requestIdleCallback(() => warmUpThemeCards(false), { timeout: 3000 }),
  );
}
