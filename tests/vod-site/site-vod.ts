import { MINUTE, SEGMENT_SECONDS, SHEET, SOUND_SECONDS, type VodFilm } from './vod-film.ts';

/** A past broadcast on the stand-in site. Tests change it while it is watched. */
export interface SiteVod {
  readonly films: readonly VodFilm[];
  /**
   * Segments with picture and sound, or with one each; numbered pieces; or a plain file for each, which is as long as the
   * film.
   */
  readonly form: 'together' | 'apart' | 'pieces' | 'files';
  seconds: number;
  /** It is still being recorded. */
  growing: boolean;
  /** What the playlist says of the length of each segment. */
  listedSeconds: number;
  /** It answers yt-dlp and turns us away. */
  picky: boolean;
  /** The site has small pictures of it. */
  pictured: boolean;
  /** What yt-dlp ends with, in place of an answer. */
  refusal: string | null;
  /** Whatever else is known of it, in yt-dlp's words: { uploader: 'Luna', chapters: [...], heatmap: [...] }. */
  facts: Readonly<Record<string, unknown>>;
  /** As Twitch's own page gets it: moments, muteInfo, game. */
  twitch: object | null;
  comments: readonly { readonly text: string; readonly like_count: number }[];
}

const STREAMS = {
  together: ['together'],
  apart: ['video', 'sound'],
  pieces: ['video-pieces', 'sound-pieces'],
  files: ['video.mp4', 'sound.mp4'],
} as const;

/** The lines that yt-dlp prints of it. */
export function lookUpLines(vod: SiteVod, base: string): string {
  const { films, form, seconds, growing, facts } = vod;
  const protocol = { together: 'm3u8_native', apart: 'm3u8_native', pieces: 'http_dash_segments', files: 'http' }[form];
  const pieces =
    form === 'pieces'
      ? { target_duration: SEGMENT_SECONDS, 'fragments.0.fragment_count': Math.ceil(seconds / SEGMENT_SECONDS) }
      : {};
  const formats = films.flatMap(({ height, fps }) =>
    STREAMS[form].map((stream) => {
      const isSound = stream.startsWith('sound');
      const address = `${base}/${height}/${stream}`;
      return {
        format_id: `${isSound ? 'sound' : 'film'}-${height}`,
        url: protocol === 'm3u8_native' ? `${address}/index.m3u8` : address,
        protocol,
        ...(isSound ? {} : { width: Math.round((height * 16) / 9 / 2) * 2, height, fps }),
        tbr: isSound ? 128 : height * 4,
        vcodec: isSound ? 'none' : 'avc1.64002A',
        acodec: isSound || form === 'together' ? 'mp4a.40.2' : 'none',
        ...pieces,
      };
    }),
  );
  const info = { title: 'All night long', duration: growing ? null : seconds, is_live: growing, ...facts };
  const sheets = Math.ceil((seconds * SHEET.fps) / (SHEET.columns * SHEET.rows));
  const urls = Array.from({ length: sheets }, (_, sheet) => `${base}/${films[0]?.height}/sheet.jpg?${sheet}`);
  const pictures = { format_note: 'storyboard', ...SHEET, 'fragments.:300.url': urls };
  return [info, formats, vod.pictured ? [pictures] : []].map((line) => JSON.stringify(line)).join('\n');
}

export function playlistOf({ seconds, growing, listedSeconds }: SiteVod, stream: string): string {
  const length = stream === 'sound' ? SOUND_SECONDS : SEGMENT_SECONDS;
  const listed = length === SEGMENT_SECONDS ? listedSeconds : length;
  const segments = Math.floor(seconds / length);
  return [
    ...['#EXTM3U', '#EXT-X-VERSION:3', `#EXT-X-TARGETDURATION:${length}`, '#EXT-X-MEDIA-SEQUENCE:0'],
    ...(growing ? [] : ['#EXT-X-PLAYLIST-TYPE:VOD']),
    ...Array.from({ length: segments }, (_, segment) => `#EXTINF:${listed.toFixed(3)},\n${segment}.ts`),
    ...(growing ? [] : ['#EXT-X-ENDLIST']),
    '',
  ].join('\n');
}

/** Which of the film's files a segment is made of, and how many seconds it is moved on. */
export function segmentPlace(stream: string, segment: number) {
  const inMinute = MINUTE / (stream === 'sound' ? SOUND_SECONDS : SEGMENT_SECONDS);
  return { file: segment % inMinute, later: Math.floor(segment / inMinute) * MINUTE };
}
