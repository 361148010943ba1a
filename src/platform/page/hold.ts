import type { ShellLink } from './link.ts';

/** Only a page can keep the browser from closing its window: it does while the main process has something to lose. */
export function holdWindow(link: ShellLink) {
  let held = false;
  let reloads = false;
  link.listen('@hold', (value) => {
    held = value;
  });
  navigation.addEventListener('navigate', ({ navigationType }) => {
    reloads = navigationType === 'reload';
  });
  window.addEventListener('beforeunload', (event) => {
    // The main process loses nothing when the page is loaded anew.
    if (held && !reloads) event.preventDefault();
    reloads = false;
  });
}
