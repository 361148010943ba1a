import { headerName } from '../renditions/header-name.ts';
import type { Rendition } from '../renditions/rendition.ts';
import type { StreamSegment } from '../renditions/segment-list.ts';

/** So much is listed: a tile that waits for a later stream still finds its place. */
const LISTED_MS = 30_000;

export const segmentName = ({ place, initUrl }: StreamSegment) => `${place}.${initUrl ? 'm4s' : 'ts'}`;

/** A plain live playlist for the page, with the time of every segment. */
export function pagePlaylist({ quality, segments, targetDuration, ended }: Rendition): string {
  const edge = segments.at(-1)?.start ?? 0;
  const listed = segments.filter(({ start }) => start > edge - LISTED_MS);
  const [first] = listed;
  const breaksBefore = first ? first.breaks - (first.afterBreak ? 1 : 0) : 0;
  const lines = [
    '#EXTM3U',
    `#EXT-X-VERSION:${first?.initUrl ? 7 : 3}`,
    `#EXT-X-TARGETDURATION:${Math.ceil(targetDuration)}`,
    `#EXT-X-MEDIA-SEQUENCE:${first?.place ?? 0}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${breaksBefore}`,
  ];
  let header = '';
  for (const segment of listed) {
    if (segment.afterBreak) lines.push('#EXT-X-DISCONTINUITY');
    const needed = segment.initUrl ? headerName(segment.initUrl) : '';
    if (needed && needed !== header) lines.push(`#EXT-X-MAP:URI="${quality}/${needed}"`);
    header = needed;
    lines.push(`#EXT-X-PROGRAM-DATE-TIME:${new Date(segment.start).toISOString()}`);
    lines.push(`#EXTINF:${segment.duration.toFixed(3)},`, `${quality}/${segmentName(segment)}`);
  }
  if (ended) lines.push('#EXT-X-ENDLIST');
  return `${lines.join('\n')}\n`;
}
