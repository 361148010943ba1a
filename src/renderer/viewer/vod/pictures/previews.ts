import type { PictureSheets } from '../../../../shared/links/look-ups/storyboards.ts';
import type { VodPreviews } from '../../../../shared/vods/vod-info.ts';

/** One small picture: a whole image, or a cell of a sheet. */
export type PreviewPicture =
  | { readonly kind: 'frame'; readonly url: string }
  | {
      readonly kind: 'sheet';
      readonly url: string;
      readonly column: number;
      readonly row: number;
      readonly sheet: Pick<PictureSheets, 'width' | 'height' | 'columns' | 'rows'>;
    };

const clampPlace = (place: number, count: number) => Math.min(Math.max(place, 0), count - 1);

/** The site's picture at a time. */
export function previewAt(previews: VodPreviews | null, seconds: number): PreviewPicture | null {
  if (!previews) return null;
  const time = Math.max(0, seconds);
  if (previews.kind === 'frames') {
    // The first stands for the end of the first interval.
    const url = previews.frames[clampPlace(Math.round(time / previews.interval) - 1, previews.frames.length)];
    return url ? { kind: 'frame', url } : null;
  }
  const { interval, columns, rows, sheets } = previews;
  const cells = columns * rows;
  const place = clampPlace(Math.floor(time / interval), sheets.length * cells);
  const url = sheets[Math.floor(place / cells)];
  const within = place % cells;
  return url
    ? { kind: 'sheet', url, column: within % columns, row: Math.floor(within / columns), sheet: previews }
    : null;
}

const SHEETS_UP_FRONT = 6;
const FRAMES_AROUND = 2;

/** The pictures that will be wanted first. */
export const firstPictures = (previews: VodPreviews | null): readonly string[] =>
  previews?.kind === 'sheets' ? previews.sheets.slice(0, SHEETS_UP_FRONT) : [];

/** Those around a time, the most wanted first. */
export function picturesAround(previews: VodPreviews, time: number): string[] {
  const { interval } = previews;
  if (previews.kind === 'sheets') {
    const sheet = Math.floor(time / interval / (previews.columns * previews.rows));
    return [sheet, sheet + 1, sheet - 1].flatMap((place) => previews.sheets[place] ?? []);
  }
  const frame = Math.round(time / interval) - 1;
  return previews.frames.slice(Math.max(0, frame - FRAMES_AROUND), Math.max(0, frame + FRAMES_AROUND + 1));
}
