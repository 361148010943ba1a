import { firstTimes, laterBy, moveTimes } from '../../hls/ts-times.ts';
import type { MediaSegment } from '../../vods/fetching/media-playlist.ts';

/** What a segment may be off, in seconds: lists are rounded. */
const TOLERANCE = 1;

/**
 * The times in a broadcast begin anew or jump wherever it was interrupted. This moves those of each segment to where the
 * playlist has it, so that whatever is missing in between is just that.
 */
export function onPlaylistTime() {
  /** What the times in the stream are more than those of the playlist. */
  let ahead: number | undefined;
  let moved = 0;
  return (bytes: Buffer, { start, duration }: MediaSegment) => {
    const times = firstTimes(bytes);
    if (times.length > 0) {
      const found = Math.min(...times) - start;
      ahead ??= found;
      const late = laterBy(found + moved, ahead);
      // Where there is nothing but sound, what is late may as well be missing.
      const most = times.length > 1 ? TOLERANCE : Math.max(TOLERANCE, duration);
      if (late < -TOLERANCE || late > most) moved -= late;
    }
    if (moved !== 0) moveTimes(bytes, moved);
  };
}
