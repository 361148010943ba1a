import { clamp } from '../../../../shared/clamp.ts';
import type { FilmLook, FilmTile } from './film-source.ts';
import type { PreviewPicture } from './previews.ts';

/** Which pictures of a VOD are taken for its film, and which of them a tile of the film shows. All in seconds. */

/** Addresses by the times that they show. */
export type PicturesByTime = ReadonlyMap<number, string>;

const STEPS = [60, 30] as const;
const LEAST_STEP = 15;
const POINTS = 32;
/** The last moments of a VOD have often nothing to show. */
const END_ROOM = 30;
const NEAR_ENOUGH = 90;
const WANTED_MOST = 64;

const stepOf = (duration: number) => STEPS.find((step) => duration / step >= POINTS) ?? LEAST_STEP;

/** The time whose picture stands for another; null where the VOD is too short for any. */
export function filmTime(time: number, duration: number): number | null {
  const step = stepOf(duration);
  const last = Math.floor((duration - END_ROOM) / step);
  return Number.isFinite(last) && last >= 0 ? clamp(Math.round(time / step), 0, last) * step : null;
}

const reachOf = ({ time, span }: FilmTile, duration: number) =>
  Math.max(span / 2, Math.abs(time - (filmTime(time, duration) ?? time)));

export function nearestPicture(pictures: PicturesByTime, time: number, reach = NEAR_ENOUGH): PreviewPicture | null {
  let best: { url: string; away: number } | null = null;
  for (const [at, url] of pictures) {
    const away = Math.abs(at - time);
    if (away <= reach && (!best || away < best.away)) best = { url, away };
  }
  return best && { kind: 'frame', url: best.url };
}

/** `missed`: times that nobody waits for any longer. */
export function filmLook(
  tile: FilmTile,
  pictures: PicturesByTime,
  missed: ReadonlySet<number>,
  duration: number,
): FilmLook {
  const picture = nearestPicture(pictures, tile.time, reachOf(tile, duration));
  if (picture) return { picture, waiting: false };
  const point = filmTime(tile.time, duration);
  return point === null || missed.has(point)
    ? { picture: nearestPicture(pictures, tile.time), waiting: false }
    : { picture: null, waiting: true };
}

export function filmWanted(
  tiles: readonly FilmTile[],
  pictures: PicturesByTime,
  missed: ReadonlySet<number>,
  duration: number,
): number[] {
  const wanted = new Set<number>();
  for (const tile of tiles) {
    const point = filmTime(tile.time, duration);
    if (point === null || missed.has(point) || nearestPicture(pictures, tile.time, reachOf(tile, duration))) continue;
    wanted.add(point);
    if (wanted.size === WANTED_MOST) break;
  }
  return [...wanted];
}
