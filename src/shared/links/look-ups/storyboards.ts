import { z } from 'zod';

const Count = z.number().gt(0);

/** Sheets of small pictures that a site has made for its own seek bar. */
export const StoryboardSchema = z.object({
  format_note: z.literal('storyboard'),
  width: Count,
  height: Count,
  rows: Count,
  columns: Count,
  /** Cells a second. */
  fps: Count,
  'fragments.:300.url': z.array(z.url({ protocol: /^https?$/ })).min(1),
});

export interface PictureSheets {
  /** Seconds for which a cell stands. */
  readonly interval: number;
  /** Of a cell. */
  readonly width: number;
  readonly height: number;
  readonly columns: number;
  readonly rows: number;
  readonly sheets: readonly string[];
}

/** Smaller pictures show nothing. */
const LEAST_WIDTH = 160;

/** The smallest pictures that are large enough, else the largest. */
export function pictureSheets(boards: readonly z.infer<typeof StoryboardSchema>[]): PictureSheets | null {
  const sorted = boards.toSorted((one, other) => one.width - other.width);
  const board = sorted.find(({ width }) => width >= LEAST_WIDTH) ?? sorted.at(-1);
  if (!board) return null;
  const { width, height, columns, rows, fps, 'fragments.:300.url': sheets } = board;
  return { interval: 1 / fps, width, height, columns, rows, sheets };
}
