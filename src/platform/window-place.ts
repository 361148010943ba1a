import type { Protocol } from 'devtools-protocol';
import type { WindowPlace, WindowState } from './app-window.ts';
import type { BrowserPage } from './chromium/browser.ts';
import { type Bounds, readDisplays } from './chromium/displays.ts';
import type { Page } from './open-page.ts';

const QUIET_MS = 200;

const readWindow = ({ browser, id }: BrowserPage) => browser.send('Browser.getWindowForTarget', { targetId: id });

async function changeWindow(page: BrowserPage, bounds: Protocol.Browser.Bounds) {
  const { windowId } = await readWindow(page);
  await page.browser.send('Browser.setWindowBounds', { windowId, bounds });
}

export const setBounds = (page: BrowserPage, { x, y, width, height }: Bounds) =>
  changeWindow(page, { left: x, top: y, width, height });

/** For a window in its normal state: the browser goes from one special state to another only by way of that. */
export const setState = (page: BrowserPage, state: WindowState) => changeWindow(page, { windowState: state });

/** Where a display is scaled, its sides are rounded in another way than a window's. */
const isNear = (one: number, other: number) => Math.abs(one - other) <= 1;

/** The browser doesn't notice when the desktop itself makes a window full screen, or ends that. */
async function seenState({ session }: Page, told: WindowState, window: Bounds): Promise<WindowState> {
  if (told !== 'normal' && told !== 'fullscreen') return told;
  // The notch of a display may take some of a full screen's height.
  const sides = told === 'normal' ? (['x', 'y', 'width', 'height'] as const) : (['width'] as const);
  const displays = await readDisplays(session);
  const isFull = displays.some(({ bounds }) => sides.every((side) => isNear(bounds[side], window[side])));
  return isFull ? 'fullscreen' : 'normal';
}

async function showsElement({ session }: Page): Promise<boolean> {
  const { result } = await session.send('Runtime.evaluate', { expression: 'document.fullscreenElement !== null' });
  return result.value === true;
}

/** Keeps in mind where the window is and what state it is in, and keeps it from getting too small. */
export function followPlace(
  page: Page,
  first: WindowPlace,
  minimum: { readonly width: number; readonly height: number },
  changed: (place: WindowPlace) => void,
) {
  let place = first;
  let growing: ReturnType<typeof setTimeout> | undefined;

  return {
    place: () => place,
    /** To be called when something may have changed. */
    look: async (elementFullScreen: boolean) => {
      const { bounds: now } = await readWindow(page);
      const { left: x = 0, top: y = 0, width = 0, height = 0 } = now;
      const bounds = { x, y, width, height };
      const state = await seenState(page, now.windowState ?? 'normal', bounds);
      // An element of the page in full screen is no state of the window; it may have gone there since the page told.
      const isElements = state === 'fullscreen' && (elementFullScreen || (await showsElement(page)));
      const next: WindowPlace = {
        bounds: state === 'normal' ? bounds : place.bounds,
        state: isElements ? place.state : state,
        maximized: state === 'maximized' || (state !== 'normal' && place.maximized),
      };
      if (JSON.stringify(next) === JSON.stringify(place)) return;
      place = next;
      changed(place);

      clearTimeout(growing);
      const grown = { x, y, width: Math.max(width, minimum.width), height: Math.max(height, minimum.height) };
      if (state === 'normal' && (grown.width > width || grown.height > height)) {
        growing = setTimeout(() => setBounds(page, grown).catch(() => {}), QUIET_MS);
      }
    },
  };
}
