import type { Fragment } from 'hls.js';
import { pictureStart } from '../../player/playlist-clock.ts';

export type VodSegment = Pick<Fragment, 'playlistOffset' | 'elementaryStreams'>;

/**
 * How much later the VOD's own time is than the element's, at a place of the element; null while no picture is loaded. The
 * library puts the element's zero where the first sound or picture that it happened to load began, so the same moment
 * stands at another place on every visit. In the VOD's time it always stands where the playlist puts its segment.
 */
export function leadAt(segments: readonly VodSegment[], place: number): number | null {
  let nearest: { start: number; offset: number } | undefined;
  for (const segment of segments) {
    const start = pictureStart(segment);
    if (start === null || (nearest && (start > place || start < nearest.start))) continue;
    nearest = { start, offset: segment.playlistOffset };
  }
  return nearest ? nearest.offset - nearest.start : null;
}
