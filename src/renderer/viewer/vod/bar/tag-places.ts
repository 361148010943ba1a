import { clamp } from '../../../../shared/clamp.ts';

/** Where the tags of highlights stand on the bar, all in pixels: over their highlights, and beside each other. */

const LEAST_WIDTH = 8;
const GAP = 2;
/** Free at both ends of the bar. */
const ROOM = 3;
const ROUNDING = 1e-9;

interface PixelSpan {
  readonly start: number;
  readonly end: number;
}

interface TagPlace {
  readonly left: number;
  readonly width: number;
}

/** Tags that stand side by side. */
interface Run {
  readonly members: readonly number[];
  readonly width: number;
  /** What its members want for its left, added up. */
  readonly wanted: number;
  readonly left: number;
}

export function tagPlaces(spans: readonly PixelSpan[], width: number): TagPlace[] {
  const [low, high] = [ROOM, Math.max(ROOM, width - ROOM)];
  const clipped = spans.map(({ start, end }) => {
    const from = clamp(start, low, high);
    return { from, to: clamp(end, from, high) };
  });
  const widths = clipped.map(({ from, to }) => Math.max(LEAST_WIDTH, to - from));
  const needed = widths.reduce((sum, each) => sum + each, 0) + GAP * Math.max(0, spans.length - 1);
  const scale = Math.min(1, (high - low) / Math.max(1, needed));
  const widthOf = (tag: number) => (widths[tag] ?? 0) * scale;
  const gap = GAP * scale;
  const run = (members: readonly number[], total: number, wanted: number): Run => ({
    members,
    width: total,
    wanted,
    left: clamp(wanted / members.length, low, Math.max(low, high - total)),
  });

  const runs: Run[] = [];
  const inOrder = clipped.map(({ from, to }, tag) => ({ tag, from, middle: (from + to) / 2 }));
  for (const { tag, middle } of inOrder.sort((one, other) => one.from - other.from || one.tag - other.tag)) {
    let top = run([tag], widthOf(tag), middle - widthOf(tag) / 2);
    for (let below = runs.at(-1); below && below.left + below.width + gap > top.left + ROUNDING; below = runs.at(-1)) {
      runs.pop();
      const offset = below.width + gap;
      const wanted = below.wanted + top.wanted - top.members.length * offset;
      top = run([...below.members, ...top.members], offset + top.width, wanted);
    }
    runs.push(top);
  }

  const places: TagPlace[] = [];
  for (const { members, left } of runs) {
    let at = Math.max(low, left);
    for (const tag of members) {
      places[tag] = { left: at, width: widthOf(tag) };
      at += widthOf(tag) + gap;
    }
  }
  return places;
}
