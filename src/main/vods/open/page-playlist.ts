import type { MediaFormat } from '../../../shared/links/look-ups/media-format.ts';
import { entryAddress } from '../../hls/playlist-lines.ts';

/** A playlist as the page gets it, with the addresses behind its names: "0", "1" and so on. */
export interface PagePlaylist {
  readonly text: string;
  readonly addresses: readonly string[];
}

/**
 * The site's own lines, with names of ours in place of the addresses. They are relative, since the browser knows no
 * private schemes. What a growing playlist listed before keeps its name.
 */
export function pagePlaylist(text: string, address: string): PagePlaylist {
  const names = new Map<string, number>();
  const nameOf = (entry: string) => {
    const target = entryAddress(entry, address);
    const name = names.get(target) ?? names.size;
    names.set(target, name);
    return name;
  };
  const lines = text.split(/\r?\n/).map((line) => {
    if (line.startsWith('#')) return line.replace(/\bURI="([^"]*)"/g, (_, entry: string) => `URI="${nameOf(entry)}"`);
    return line.trim() ? `${nameOf(line.trim())}` : line;
  });
  return { text: lines.join('\n'), addresses: [...names.keys()] };
}

/** For streams that a site has in numbered pieces, without a playlist. */
export function piecesPlaylist(pieces: readonly { readonly url: string; readonly duration: number }[]): PagePlaylist {
  const longest = Math.ceil(Math.max(...pieces.map(({ duration }) => duration)));
  const lines = [
    ...['#EXTM3U', '#EXT-X-VERSION:7', '#EXT-X-PLAYLIST-TYPE:VOD', `#EXT-X-TARGETDURATION:${longest}`],
    ...pieces.flatMap(({ duration }, piece) => [`#EXTINF:${duration.toFixed(3)},`, `${piece}`]),
    '#EXT-X-ENDLIST',
  ];
  return { text: `${lines.join('\n')}\n`, addresses: pieces.map(({ url }) => url) };
}

/** Where a format is served, beside the master playlist. */
const formatName = ({ id }: MediaFormat) => encodeURIComponent(id);

/** Lists every height, and the sound where that comes by itself. */
export function masterPlaylist(video: readonly MediaFormat[], audio: MediaFormat | null): string {
  const sound = 'TYPE=AUDIO,GROUP-ID="sound",NAME="sound",DEFAULT=YES,AUTOSELECT=YES';
  const entries = video.flatMap((format) => {
    const codecs = audio ? format.codecs && audio.codecs && `${format.codecs},${audio.codecs}` : format.codecs;
    const attributes = [
      `BANDWIDTH=${Math.round(((format.rate ?? guessedRate(format)) + (audio?.rate ?? 0)) * 1000)}`,
      ...(format.width && format.height ? [`RESOLUTION=${format.width}x${format.height}`] : []),
      ...(format.fps ? [`FRAME-RATE=${format.fps}`] : []),
      ...(codecs ? [`CODECS="${codecs}"`] : []),
      ...(audio ? ['AUDIO="sound"'] : []),
    ];
    return [`#EXT-X-STREAM-INF:${attributes.join(',')}`, `${formatName(format)}/index.m3u8`];
  });
  const media = audio ? [`#EXT-X-MEDIA:${sound},URI="${formatName(audio)}/index.m3u8"`] : [];
  return ['#EXTM3U', ...media, ...entries, ''].join('\n');
}

/** In kbit/s: players choose by it. */
const guessedRate = ({ height }: MediaFormat) => (height ?? 360) * 4;
