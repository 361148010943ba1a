import { pieceUrl } from '../../../shared/links/look-ups/media-format.ts';
import { attributesOf, entryAddress } from '../../hls/playlist-lines.ts';

/** Ten hours in segments of two seconds, with addresses as long as some sites sign them, take half of it. */
export const PLAYLIST_MOST_BYTES = 64 * 1024 * 1024;

/** A piece of a VOD; times in seconds. */
export interface MediaSegment {
  readonly url: string;
  readonly start: number;
  readonly duration: number;
}

export interface MediaPlaylist {
  /** At least one. */
  readonly segments: readonly MediaSegment[];
  /** The address of the header that fMP4 needs. */
  readonly init: string | null;
  /** Nothing more will come. */
  readonly ended: boolean;
  readonly seconds: number;
}

const UNREADABLE = /^#EXT-X-(STREAM-INF|BYTERANGE)|^#EXT-X-KEY(?!.*METHOD=NONE)/;

/** Null for what can't be fetched segment by segment: master playlists, parts of files, and what is encrypted. */
export function readMediaPlaylist(text: string, address: string): MediaPlaylist | null {
  const segments: MediaSegment[] = [];
  let init: string | null = null;
  let ended = false;
  let start = 0;
  let duration = Number.NaN;
  try {
    for (const line of text.split(/\r?\n/).map((each) => each.trim())) {
      if (!line) continue;
      if (UNREADABLE.test(line)) return null;
      if (line.startsWith('#EXT-X-ENDLIST')) ended = true;
      else if (line.startsWith('#EXT-X-MAP')) {
        const { URI: uri, BYTERANGE: range } = attributesOf(line);
        if (!uri || range !== undefined) return null;
        init = entryAddress(uri, address);
      } else if (line.startsWith('#EXTINF:')) {
        duration = Number.parseFloat(line.slice('#EXTINF:'.length));
      } else if (!line.startsWith('#')) {
        if (!Number.isFinite(duration)) return null;
        segments.push({ url: entryAddress(line, address), start, duration });
        start += duration;
        duration = Number.NaN;
      }
    }
  } catch {
    // An entry leads nowhere.
    return null;
  }
  return segments.length > 0 ? { segments, init, ended, seconds: start } : null;
}

/** A stream in numbered pieces, each with its own header. */
export const pieceList = (base: string, count: number, seconds: number): MediaSegment[] =>
  Array.from({ length: count }, (_, piece) => ({
    url: pieceUrl(base, piece),
    start: piece * seconds,
    duration: seconds,
  }));
