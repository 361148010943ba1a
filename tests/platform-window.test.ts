import { afterAll, expect, test, vi } from 'vitest';
import type { WindowPlace } from '../src/platform/app-window.ts';
import { openTestWindow, PLACE } from './platform/open-test-window.ts';

// No test tool is attached to the page here: it would change how the browser treats focus and full screen.
const { shell, window, answer, mayLeave, xdotool, close } = await openTestWindow();
afterAll(close);

test('the window tells its place and state, and an element in full screen is no state of it', async () => {
  const places: WindowPlace[] = [];
  const stop = window.on('place', (place) => places.push(place));
  const reaches = (place: Partial<WindowPlace>) => vi.waitFor(() => expect(places.at(-1)).toMatchObject(place), 5000);
  for (const state of ['maximized', 'fullscreen', 'normal'] as const) {
    await window.setState(state);
    await reaches({ state, bounds: PLACE.bounds });
  }

  const before = places.length;
  const width = () => Number(/WIDTH=(\d+)/.exec(xdotool('getactivewindow', 'getwindowgeometry', '--shell'))?.[1]);
  xdotool('key', 'f');
  await vi.waitFor(() => expect(width()).toBe(1600), 5000);
  await new Promise((resolve) => setTimeout(resolve, 300));
  xdotool('key', 'f');
  await vi.waitFor(() => expect(width()).toBe(900), 5000);
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(places.slice(before)).toEqual([]);

  xdotool('getactivewindow', 'windowsize', '300', '300');
  await reaches({ bounds: expect.objectContaining({ width: 500, height: 400 }) });
  stop();
});

test('a page that holds its window is left only when our own question allows it', async () => {
  xdotool('key', 'h');
  mayLeave.mockResolvedValueOnce(false);
  expect(await window.close()).toBe(false);
  expect(window.closed).toBe(false);

  const reloaded = () => vi.waitFor(() => expect(answer).toHaveBeenLastCalledWith(expect.anything(), 'loaded', []));
  answer.mockClear();
  mayLeave.mockResolvedValueOnce(true);
  xdotool('key', 'r');
  await reloaded();

  xdotool('key', 'h');
  mayLeave.mockResolvedValueOnce(true);
  xdotool('key', 'alt+F4');
  await vi.waitFor(() => expect(window.closed).toBe(true));
  expect(mayLeave).toHaveBeenCalledTimes(3);
  expect(shell.windows).toEqual([]);
});
