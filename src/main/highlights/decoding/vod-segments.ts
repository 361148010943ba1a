import { fetchFromSite } from '../../vods/fetching/fetch-from-site.ts';
import {
  type MediaPlaylist,
  type MediaSegment,
  PLAYLIST_MOST_BYTES,
  pieceList,
  readMediaPlaylist,
} from '../../vods/fetching/media-playlist.ts';
import { SiteError } from '../../vods/fetching/site-errors.ts';
import type { VodSource } from './vod-source.ts';

/** A list of segments with the address of the header that they share, if they have one. */
export interface SegmentStream {
  readonly segments: readonly MediaSegment[];
  readonly init: string | null;
}

/** The segments of a VOD, or of a stretch of it. */
export interface VodSegments {
  readonly video: SegmentStream;
  /** The same as `video` when the sound comes with the pictures. */
  readonly audio: SegmentStream;
  readonly together: boolean;
  readonly container: 'ts' | 'mp4';
}

/** It is still being streamed, and was taken for finished. */
export class VodStillStreamingError extends Error {
  constructor() {
    super('the VOD is still being streamed');
  }
}

/** What a VOD consists of; of one that grows, what it consists of so far. */
export async function readVodSegments(source: VodSource, growing: boolean, signal: AbortSignal): Promise<VodSegments> {
  if (source.kind === 'pieces') {
    const stream = (base: string) => ({ segments: pieceList(base, source.pieces, source.pieceSeconds), init: null });
    return { video: stream(source.video), audio: stream(source.audio), together: false, container: 'mp4' };
  }
  const read = async (address: string): Promise<MediaPlaylist> => {
    const what = "the VOD's playlist";
    const text = String(await fetchFromSite(address, { signal, what, mostBytes: PLAYLIST_MOST_BYTES }));
    const playlist = readMediaPlaylist(text, address);
    if (!playlist) throw new SiteError(`${what} isn't one Strovia can read`);
    if (!playlist.ended && !growing) throw new VodStillStreamingError();
    return playlist;
  };
  const together = source.kind === 'hls';
  const [video, audio] = together
    ? await read(source.url).then((playlist) => [playlist, playlist] as const)
    : await Promise.all([read(source.video), read(source.audio)]);
  return { video, audio, together, container: video.init ? 'mp4' : 'ts' };
}

/** From the one that the time lies in. */
export const segmentsFrom = (segments: readonly MediaSegment[], time: number): readonly MediaSegment[] => {
  const first = segments.findIndex((segment) => endOf(segment) > time);
  return first < 0 ? [] : segments.slice(first);
};

/** Those of a stretch, with their times counted from its beginning. */
export function stretchOf(segments: VodSegments, from: number, until: number | null): VodSegments {
  const cut = ({ segments: all, init }: SegmentStream) => ({
    init,
    segments: all
      .filter((segment) => endOf(segment) > from && (until === null || segment.start < until))
      .map((segment) => ({ ...segment, start: segment.start - from })),
  });
  const video = cut(segments.video);
  return { ...segments, video, audio: segments.together ? video : cut(segments.audio) };
}

export const endOf = ({ start, duration }: MediaSegment) => start + duration;
