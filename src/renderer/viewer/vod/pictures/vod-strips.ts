import type { VodStrip } from '../../../../shared/highlights/vod-pictures.ts';
import type { HighlightsKey } from '../../../../shared/links/vod-ids.ts';
import type { PreviewPicture } from './previews.ts';

/** The sheets of pictures that were made of stretches of VODs; they outlive the screen. */

const KEPT = 8;
const kept = new Map<HighlightsKey, readonly VodStrip[]>();
const NONE: readonly VodStrip[] = [];

export const stripsOf = (key: HighlightsKey) => kept.get(key) ?? NONE;

export const keepStrip = (key: HighlightsKey, strip: VodStrip) => kept.set(key, [...stripsOf(key), strip].slice(-KEPT));

export function stripPictureAt(strip: VodStrip, time: number): PreviewPicture | null {
  const { start, interval, count, columns, sheets } = strip;
  const cell = Math.round((time - start) / interval);
  const [url] = sheets;
  if (cell < 0 || cell >= count || !url) return null;
  return { kind: 'sheet', url, column: cell % columns, row: Math.floor(cell / columns), sheet: strip };
}

export const stripCovers = ({ start, interval, count }: VodStrip, from: number, to: number) =>
  from >= start - interval / 2 && to <= start + (count + 0.5) * interval;
