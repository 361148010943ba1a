import type { BrowserPage } from './chromium/browser.ts';

/** Closes windows that the page got past its own guards, and opens their address outside. */
export function closeStrayWindows({ id, browser }: BrowserPage, openOutside: (address: string) => void) {
  const strays = new Set<string>();
  browser.on('Target.targetInfoChanged', ({ targetInfo: { targetId, openerId, url } }) => {
    // A picture-in-picture window has no address of its own.
    if (openerId !== id || url === '' || url === 'about:blank' || strays.has(targetId)) return;
    strays.add(targetId);
    browser.send('Target.closeTarget', { targetId }).catch(() => {});
    openOutside(url);
  });
}
