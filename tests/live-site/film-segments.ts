import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { SegmentFile } from '../../src/main/hls/segment-runs.ts';
import { dropSound } from '../vod-site/damaged-film.ts';
import { FILM_SEGMENTS, type Film, SEGMENT_SECONDS } from './film.ts';

/** A part of a stream that shows the film round and round: its first segment follows on the last one after a break. */
export const partOf = ({ folder, fragmented }: Film, first: number, end: number): SegmentFile[] =>
  Array.from({ length: end - first }, (_, index) => ({
    file: join(folder, `${(first + index) % FILM_SEGMENTS}.${fragmented ? 'm4s' : 'ts'}`),
    initFile: fragmented ? join(folder, 'init.mp4') : null,
    start: (first + index) * SEGMENT_SECONDS * 1000,
    duration: SEGMENT_SECONDS,
    variant: folder,
    afterBreak: (first + index) % FILM_SEGMENTS === 0,
  }));

/** The same segments as they come while the sound has dropped out. */
export const silent = (segments: readonly SegmentFile[], folder: string): Promise<SegmentFile[]> =>
  Promise.all(
    segments.map(async (segment) => {
      const file = join(folder, `silent-${segment.start}.ts`);
      const bytes = await readFile(segment.file);
      dropSound(bytes);
      await writeFile(file, bytes);
      return { ...segment, file };
    }),
  );
