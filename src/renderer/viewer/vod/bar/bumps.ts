import { clamp } from '../../../../shared/clamp.ts';
import type { CommentMention } from '../../../../shared/vods/comment-mentions.ts';
import type { HeatPart, ViewerClip, VodPart } from '../../../../shared/vods/vod-details.ts';

/** The hills over the seek bar: where comments point, where viewers made clips, and what was replayed most. */

const BUMP_SLICES = 150;
/** The drawing's box; it is stretched to the bar. */
export const BUMP_WIDTH = 100;
export const BUMP_HEIGHT = 30;
/** Free above the highest hill. */
const TOP = 1;
/** How far a hill is smoothed out, in slices. */
const SPREAD = 2.5;
const REACH = Math.ceil(3 * SPREAD);
const KERNEL = Array.from({ length: 2 * REACH + 1 }, (_, place) =>
  Math.exp(-((place - REACH) ** 2) / (2 * SPREAD ** 2)),
);
const KERNEL_SUM = KERNEL.reduce((sum, weight) => sum + weight, 0);

/** A stretch with its height, from 0 to 1. */
type BumpPoint = HeatPart;

interface Bumps {
  readonly front: { readonly source: 'comments' | 'clips'; readonly points: readonly BumpPoint[] } | null;
  readonly replayed: readonly HeatPart[] | null;
}

interface BumpSources {
  readonly duration: number;
  readonly heat: readonly HeatPart[];
  readonly comments: readonly CommentMention[];
  readonly clips: readonly ViewerClip[];
}

export const middleOf = ({ start, seconds }: Pick<ViewerClip, 'start' | 'seconds'>) => start + seconds / 2;

export function bumpsOf({ duration, heat, comments, clips }: BumpSources): Bumps {
  if (duration <= 0) return { front: null, replayed: null };
  const replayed = heat.length ? heat : null;
  const sliceOf = (time: number) => clamp(Math.floor((time / duration) * BUMP_SLICES), 0, BUMP_SLICES - 1);
  if (comments.length) {
    // Whoever names a time twice still is one.
    const slices = Array.from({ length: BUMP_SLICES }, () => new Set<number>());
    for (const { time, comment } of comments) slices[sliceOf(time)]?.add(comment);
    const counts = slices.map(({ size }) => size);
    return { front: { source: 'comments', points: shaped(counts, duration) }, replayed };
  }
  if (!clips.length) return { front: null, replayed };
  const counts = new Array<number>(BUMP_SLICES).fill(0);
  for (const clip of clips) counts[sliceOf(middleOf(clip))] = (counts[sliceOf(middleOf(clip))] ?? 0) + 1;
  return { front: { source: 'clips', points: shaped(counts, duration) }, replayed };
}

/** Counts as heights: a few still show beside many, and neighbours flow into each other. */
export function shaped(counts: readonly number[], duration: number): BumpPoint[] {
  const most = Math.max(0, ...counts);
  if (most === 0) return [];
  const heights = counts.map((count) => Math.sqrt(count / most));
  const smooth = heights.map(
    (_, place) => KERNEL.reduce((sum, weight, k) => sum + (heights[place + k - REACH] ?? 0) * weight, 0) / KERNEL_SUM,
  );
  const highest = Math.max(...smooth);
  const size = duration / counts.length;
  return smooth.map((value, place) => ({ start: place * size, end: (place + 1) * size, value: value / highest }));
}

interface Point {
  readonly x: number;
  readonly y: number;
}

function controlPoints(points: readonly BumpPoint[], duration: number): Point[] {
  if (duration <= 0) return [];
  const inner = points.map(({ start, end, value }) => ({
    x: clamp(((start + end) / 2 / duration) * BUMP_WIDTH, 0, BUMP_WIDTH),
    y: BUMP_HEIGHT - clamp(value, 0, 1) * (BUMP_HEIGHT - TOP),
  }));
  const [first, last] = [inner[0], inner.at(-1)];
  return first && last ? [{ x: 0, y: first.y }, ...inner, { x: BUMP_WIDTH, y: last.y }] : [];
}

const written = (...numbers: number[]) => numbers.map((number) => Number(number.toFixed(2))).join(' ');

/** The hills' outline as an SVG path; empty where there are none. */
export function bumpLine(points: readonly BumpPoint[], duration: number): string {
  const controls = controlPoints(points, duration);
  const curves = controls.slice(1).map((to, place) => {
    const from = controls[place] ?? to;
    const before = controls[place - 1] ?? from;
    const after = controls[place + 2] ?? to;
    // A handle neither turns back nor leaves the box.
    const handle = (at: Point, one: Point, other: Point) => [
      clamp(at.x + (other.x - one.x) / 6, from.x, to.x),
      clamp(at.y + (other.y - one.y) / 6, 0, BUMP_HEIGHT),
    ];
    return `C${written(...handle(from, before, to), ...handle(to, after, from), to.x, to.y)}`;
  });
  const [start] = controls;
  return start ? [`M${written(start.x, start.y)}`, ...curves].join(' ') : '';
}

/** The area under the outline. */
export function bumpPath(points: readonly BumpPoint[], duration: number): string {
  const line = bumpLine(points, duration);
  return line && `M0 ${BUMP_HEIGHT} L${line.slice(1)} L${BUMP_WIDTH} ${BUMP_HEIGHT} Z`;
}

export const partAt = <Part extends VodPart>(parts: readonly Part[], time: number) =>
  parts.find(({ start, end }) => time >= start && time < end);

export const heatAt = (heat: readonly HeatPart[], time: number) => partAt(heat, time)?.value ?? 0;
