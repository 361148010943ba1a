import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { WindowEvents, WindowPlace } from '../../platform/app-window.ts';
import type { Bounds, Display } from '../../platform/chromium/displays.ts';
import { keepWindowPlace, readPlace, restorePlacement } from './window-place.ts';

const box = (x: number, y: number, width: number, height: number): Bounds => ({ x, y, width, height });
const display = (workArea: Bounds, primary = false): Display => ({ bounds: workArea, workArea, scale: 1, primary });
const displays = [display(box(1920, 0, 1280, 1024)), display(box(0, 30, 1920, 1050), true)];
const centred = box(240, 105, 1440, 900);

test.each<[string, Bounds, Bounds]>([
  ['where it was', box(100, 100, 800, 600), box(100, 100, 800, 600)],
  ['on the display that shows most of it', box(1500, 100, 1000, 600), box(1920, 100, 1000, 600)],
  ['on a display that is gone', box(-1500, 100, 800, 600), centred],
  ['within reach by 100 points of its title only', box(-700, 100, 800, 600), centred],
  ['a little off the edge and no wider than a title', box(-20, 100, 120, 600), centred],
  ['within reach as a whole, being narrower than a title', box(0, 100, 100, 600), box(0, 100, 100, 600)],
  ['with its title above the screen', box(100, 0, 800, 600), centred],
  ['larger than any display', box(10, 40, 4000, 3000), box(0, 30, 1920, 1050)],
])('a window %s opens in sight', (_, saved, expected) => {
  const place = restorePlacement({ version: 1, bounds: saved, maximized: true, fullScreen: false }, displays);
  expect(place).toEqual({ bounds: expected, state: 'maximized', maximized: true });
});

test('the first window fits its display', () => {
  expect(restorePlacement(null, displays)).toEqual({ bounds: centred, state: 'normal', maximized: false });
  expect(restorePlacement(null, [display(box(0, 0, 1024, 700), true)]).bounds).toEqual(box(0, 0, 1024, 700));
});

test('a burst of changes is written once, and closing writes at once', () => {
  vi.useFakeTimers();
  const folder = mkdtempSync(join(tmpdir(), 'strovia-place-'));
  const file = join(folder, 'window.json');
  const listeners: { [Name in keyof WindowEvents]?: (value: WindowEvents[Name]) => void } = {};
  const place: WindowPlace = { bounds: box(1, 2, 300, 400), state: 'normal', maximized: false };
  keepWindowPlace({ place, on: (name, listener) => Object.assign(listeners, { [name]: listener }) as never }, file);

  for (const x of [1, 2, 3]) {
    listeners.place?.({ ...place, bounds: box(x, 2, 300, 400) });
    vi.advanceTimersByTime(400);
  }
  expect(readdirSync(folder)).toEqual([]);
  vi.advanceTimersByTime(100);
  expect(readFileSync(file, 'utf8')).toBe(
    '{"version":1,"bounds":{"x":3,"y":2,"width":300,"height":400},"maximized":false,"fullScreen":false}\n',
  );

  listeners.place?.({ bounds: box(3, 2, 300, 400), state: 'fullscreen', maximized: true });
  listeners.place?.({ bounds: box(9, 9, 9, 9), state: 'minimized', maximized: false });
  listeners.closed?.('closed');
  expect(readPlace(file)).toEqual({ version: 1, bounds: box(3, 2, 300, 400), maximized: true, fullScreen: true });
  rmSync(folder, { recursive: true });
  vi.useRealTimers();
});
