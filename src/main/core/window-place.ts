import { readFileSync, renameSync, writeFileSync } from 'node:fs';
import { z } from 'zod';
import type { AppWindow, WindowPlace } from '../../platform/app-window.ts';
import type { Bounds, Display } from '../../platform/chromium/displays.ts';
import { clamp } from '../../shared/clamp.ts';

const PlaceFileSchema = z.object({
  version: z.literal(1),
  /** The last bounds while the window was neither maximised, minimised nor in full screen. */
  bounds: z.object({ x: z.number(), y: z.number(), width: z.number().gt(0), height: z.number().gt(0) }),
  maximized: z.boolean(),
  fullScreen: z.boolean(),
});
type SavedPlace = z.infer<typeof PlaceFileSchema>;

const DEFAULT_SIZE = { width: 1440, height: 900 };
/** As much of the window's top has to stay within reach, or nobody could move it back. */
const TITLE_STRIP = { width: 120, height: 24 };
const WRITE_DELAY = 500;

export function readPlace(file: string): SavedPlace | null {
  try {
    return PlaceFileSchema.parse(JSON.parse(readFileSync(file, 'utf8')));
  } catch {
    return null;
  }
}

/** Where the window opens: where it was, as far as the displays of today allow. */
export function restorePlacement(saved: SavedPlace | null, displays: readonly Display[]): WindowPlace {
  const areas = displays.map((display) => display.workArea);
  const primary = displays.find((display) => display.primary)?.workArea ?? areas[0] ?? { x: 0, y: 0, ...DEFAULT_SIZE };
  if (!saved) return { bounds: centredIn(primary), state: 'normal', maximized: false };

  const { bounds, maximized, fullScreen } = saved;
  const [best] = areas.filter((area) => isReachable(bounds, area)).sort(byShareOf(bounds));
  return {
    bounds: best ? fitInto(bounds, best) : centredIn(primary),
    state: fullScreen ? 'fullscreen' : maximized ? 'maximized' : 'normal',
    maximized,
  };
}

function overlap(one: Bounds, other: Bounds) {
  const width = Math.min(one.x + one.width, other.x + other.width) - Math.max(one.x, other.x);
  const height = Math.min(one.y + one.height, other.y + other.height) - Math.max(one.y, other.y);
  return { width: Math.max(0, width), height: Math.max(0, height) };
}

/** The area that holds most of the bounds comes first. */
const byShareOf = (bounds: Bounds) => (one: Bounds, other: Bounds) => {
  const [first, second] = [overlap(bounds, one), overlap(bounds, other)];
  return second.width * second.height - first.width * first.height;
};

/** The display that holds most of a window. */
export const displayOf = (bounds: Bounds, displays: readonly Display[]): Display | undefined =>
  displays.toSorted((one, other) => byShareOf(bounds)(one.bounds, other.bounds))[0];

function isReachable(bounds: Bounds, area: Bounds): boolean {
  const strip = overlap({ ...bounds, height: Math.min(bounds.height, TITLE_STRIP.height) }, area);
  return (
    strip.width >= Math.min(TITLE_STRIP.width, bounds.width) &&
    strip.height >= Math.min(TITLE_STRIP.height, bounds.height)
  );
}

function centredIn(area: Bounds): Bounds {
  const width = Math.min(DEFAULT_SIZE.width, area.width);
  const height = Math.min(DEFAULT_SIZE.height, area.height);
  return {
    x: area.x + Math.round((area.width - width) / 2),
    y: area.y + Math.round((area.height - height) / 2),
    width,
    height,
  };
}

function fitInto(bounds: Bounds, area: Bounds): Bounds {
  const width = Math.min(bounds.width, area.width);
  const height = Math.min(bounds.height, area.height);
  return {
    x: clamp(bounds.x, area.x, area.x + area.width - width),
    y: clamp(bounds.y, area.y, area.y + area.height - height),
    width,
    height,
  };
}

/** Writes the window's place down a moment after each change, and at once when it closes. */
export function keepWindowPlace(window: Pick<AppWindow, 'place' | 'on'>, file: string) {
  let place = taken(window.place);
  let timer: NodeJS.Timeout | undefined;
  const write = () => {
    clearTimeout(timer);
    timer = undefined;
    try {
      writeFileSync(`${file}.tmp`, `${JSON.stringify(place)}\n`);
      renameSync(`${file}.tmp`, file);
    } catch (error) {
      console.warn("[window] couldn't write down its size and place:", error);
    }
  };
  window.on('place', (now) => {
    if (now.state === 'minimized') return;
    place = taken(now);
    clearTimeout(timer);
    timer = setTimeout(write, WRITE_DELAY);
    timer.unref();
  });
  window.on('closed', write);
}

const taken = ({ bounds, state, maximized }: WindowPlace): SavedPlace => ({
  version: 1,
  bounds,
  maximized,
  fullScreen: state === 'fullscreen',
});
