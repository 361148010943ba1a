import { expect, test } from 'vitest';
import type { Page } from './open-page.ts';
import { followPlace } from './window-place.ts';

const bounds = { x: 80, y: 50, width: 1200, height: 800 };
const screen = { left: 0, top: 0, width: 1600, height: 1000 };
const small = { left: 80, top: 50, width: 1200, height: 800 };

test.each([
  ['made full screen by the desktop', 'normal', screen, 'fullscreen'],
  ['brought back from full screen by the desktop', 'fullscreen', small, 'normal'],
  ['in full screen below a notch', 'fullscreen', { ...screen, top: 32, height: 968 }, 'fullscreen'],
  ['as large as the screen, but not on it', 'normal', { ...screen, top: 19 }, 'normal'],
] as const)('a window that is %s', async (_, windowState, now, state) => {
  const answers: Record<string, unknown> = {
    'Browser.getWindowForTarget': { bounds: { ...now, windowState } },
    'Runtime.evaluate': { result: { value: false } },
    'Emulation.getScreenInfos': { screenInfos: [{ ...screen, devicePixelRatio: 1, isPrimary: true }] },
  };
  const send = async (method: string) => answers[method];
  const page = { browser: { send }, session: { send } } as unknown as Page;
  const { look, place } = followPlace(
    page,
    { bounds, state: 'minimized', maximized: true },
    { width: 0, height: 0 },
    () => {},
  );
  await look(false);
  expect(place().state).toBe(state);
  if (state === 'fullscreen') expect(place()).toMatchObject({ bounds, maximized: true });
});
