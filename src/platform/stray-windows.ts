import type { BrowserPage } from './chromium/browser.ts';

/** Closes windows that the page got past its own guards, and opens their address outside. */
export function closeStrayWindows({ id, session, browser }: BrowserPage, openOutside: (address: string) => void) {
  // Told just before the window is there, and never for a picture-in-picture window.
  let expected = 0;
  session.on('Page.windowOpen', ({ url }) => {
    expected += 1;
    openOutside(url);
  });
  browser.on('Target.targetCreated', ({ targetInfo: { targetId, openerId } }) => {
    if (openerId !== id || expected === 0) return;
    expected -= 1;
    browser.send('Target.closeTarget', { targetId }).catch(() => {});
  });
}
