import { endOf, readVodSegments, type VodSegments } from '../decoding/vod-segments.ts';

/** A playlist that was just read says nothing new. */
const FRESH_MS = 15_000;

/** The segments of a VOD that may still grow, read again when somebody wants a time beyond them. */
export function createPlaylistReader(signal: AbortSignal) {
  let last: { readonly playlist: string; readonly at: number; readonly reading: Promise<VodSegments> } | null = null;

  function read(playlist: string): Promise<VodSegments> {
    const reading = readVodSegments({ kind: 'hls', url: playlist, height: 0 }, true, signal);
    const mine = { playlist, at: Date.now(), reading };
    last = mine;
    reading.catch(() => {
      if (last === mine) last = null;
    });
    return reading;
  }

  /** As last read, or now. */
  const known = (playlist: string) => (last?.playlist === playlist ? last.reading : read(playlist));

  return {
    known,
    /** Null while the VOD doesn't reach that far. */
    covering: async (playlist: string, time: number): Promise<VodSegments | null> => {
      const segments = await known(playlist);
      if (reaches(segments, time)) return segments;
      if (last?.playlist === playlist && Date.now() - last.at < FRESH_MS) return null;
      const newer = await read(playlist);
      return reaches(newer, time) ? newer : null;
    },
    hasRead: () => last !== null,
  };
}

function reaches({ video }: VodSegments, time: number): boolean {
  const last = video.segments.at(-1);
  return last !== undefined && time < endOf(last);
}
