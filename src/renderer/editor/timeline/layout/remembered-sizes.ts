import { clamp } from '../../../../shared/clamp.ts';

/** How tall the timeline and its rows are, per computer. All sizes are in pixels. */

const HEIGHT_KEY = 'strovia-timeline-height';
const ROWS_KEY = 'strovia-timeline-track-heights';

export const TIMELINE_HEIGHT = { default: 255, least: 160, most: 480 } as const;
/** What the panels above the timeline keep. */
const ABOVE = 190;

export function clampTimelineHeight(height: number, windowHeight = innerHeight): number {
  const most = Math.max(TIMELINE_HEIGHT.least, Math.min(TIMELINE_HEIGHT.most, windowHeight - ABOVE));
  return clamp(Math.round(height), TIMELINE_HEIGHT.least, most);
}

export const savedTimelineHeight = () => clampTimelineHeight(Number(read(HEIGHT_KEY)) || TIMELINE_HEIGHT.default);

export const saveTimelineHeight = (height: number) => write(HEIGHT_KEY, String(height));

const ROW_HEIGHT = { least: 26, most: 112 } as const;

export const clampRowHeight = (height: number) => clamp(height, ROW_HEIGHT.least, ROW_HEIGHT.most);

/** What the user has made of rows, by their ids. */
export type RowHeights = Readonly<Record<string, number>>;

export function savedRowHeights(): RowHeights {
  const saved = parsed(read(ROWS_KEY) ?? '{}');
  if (typeof saved !== 'object' || saved === null || Array.isArray(saved)) return {};
  const heights = Object.entries(saved).filter((entry): entry is [string, number] => Number.isFinite(entry[1]));
  return Object.fromEntries(heights.map(([row, height]) => [row, clampRowHeight(height)]));
}

export const saveRowHeights = (heights: RowHeights) => write(ROWS_KEY, JSON.stringify(heights));

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

// A browser can refuse its storage; the timeline then has its usual sizes.
function read(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

function write(key: string, value: string) {
  try {
    localStorage.setItem(key, value);
  } catch (error) {
    console.warn('[timeline] a size was not remembered:', error);
  }
}
