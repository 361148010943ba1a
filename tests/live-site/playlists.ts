import { FILM_SECONDS, FILM_SEGMENTS, type Film, SEGMENT_SECONDS } from './film.ts';

/** A stream that is on air. Tests change it while it runs. */
export interface Broadcast {
  /** The films by the names of their qualities, the tallest first: { '1080p60': film }. */
  qualities: Readonly<Record<string, Film>>;
  /** How many segments the playlist lists. */
  listed: number;
  /** How many ms what is filmed takes to come into the playlist. */
  late: number;
  /** How many ms the clock of the streamer's computer is ahead. */
  clockAhead: number;
  /** Whether the playlist has the segments' times. */
  dated: boolean;
  /** From and to, in epoch ms: stretches that are announced as advertisements. */
  advertisements: [from: number, to: number][];
  /** When the broadcast ended, in epoch ms. */
  endedAt: number | null;
  /** Added to each segment's answer, in ms. */
  slowness: number;
  /** "silent" takes requests and never answers. */
  line: 'fine' | 'silent' | 'refusing';
  /** Segments, by their time in epoch ms, that the site has lost. */
  lost: number[];
  title: string;
  category: string;
  viewers: number;
  startedAt: number;
}

const SEGMENT_MS = SEGMENT_SECONDS * 1000;

/** The number in the picture of a time on the stream's clock. */
export const numberAt = (time: number, { clockAhead }: Broadcast, fps = 30) =>
  Math.floor((((time - clockAhead) % (FILM_SECONDS * 1000)) * fps) / 1000 + 0.001);

export function masterPlaylist({ qualities }: Broadcast): string {
  const entries = Object.keys(qualities).flatMap((name) => {
    const [height = 0, fps = 30] = name.split('p').map(Number);
    const size = `${Math.round((height * 16) / 9)}x${height}`;
    const group = `GROUP-ID="${name}",NAME="${name}",AUTOSELECT=YES,DEFAULT=YES`;
    const codecs = 'CODECS="avc1.64001F,mp4a.40.2"';
    return [
      `#EXT-X-MEDIA:TYPE=VIDEO,${group}`,
      `#EXT-X-STREAM-INF:BANDWIDTH=${height * 3800},RESOLUTION=${size},${codecs},VIDEO="${name}",FRAME-RATE=${fps || 30}.000`,
      `${name}/index.m3u8`,
    ];
  });
  return ['#EXTM3U', ...entries, ''].join('\n');
}

/** The films go round and round by the clock: no encoder runs, and each turn brings a break of the timestamps. */
export function livePlaylist(broadcast: Broadcast, film: Film, now = Date.now()): string {
  const { listed, late, clockAhead, dated, endedAt } = broadcast;
  const end = Math.floor((Math.min(now, endedAt ?? now) - late) / SEGMENT_MS);
  const first = end - listed;
  const ending = film.fragmented ? 'm4s' : 'ts';
  const lines = [
    '#EXTM3U',
    `#EXT-X-VERSION:${film.fragmented ? 7 : 3}`,
    `#EXT-X-TARGETDURATION:${SEGMENT_SECONDS}`,
    `#EXT-X-MEDIA-SEQUENCE:${first}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor((first - 1) / FILM_SEGMENTS)}`,
    ...(film.fragmented ? ['#EXT-X-MAP:URI="init.mp4"'] : []),
    ...broadcast.advertisements.map(([from, to]) => {
      const date = new Date(from + clockAhead).toISOString();
      const times = `START-DATE="${date}",DURATION=${(to - from) / 1000}`;
      return `#EXT-X-DATERANGE:ID="stitched-ad-${from}",CLASS="twitch-stitched-ad",${times}`;
    }),
  ];
  for (let place = first; place < end; place += 1) {
    if (place % FILM_SEGMENTS === 0) lines.push('#EXT-X-DISCONTINUITY');
    if (dated) lines.push(`#EXT-X-PROGRAM-DATE-TIME:${new Date(place * SEGMENT_MS + clockAhead).toISOString()}`);
    lines.push(`#EXTINF:${SEGMENT_SECONDS}.000,live`, `${place}.${ending}`);
  }
  if (endedAt !== null && endedAt < now) lines.push('#EXT-X-ENDLIST');
  return `${lines.join('\n')}\n`;
}

/** The film's file behind a segment's name; null for one that is lost. */
export function segmentFile({ lost }: Broadcast, name: string): string | null {
  const [place = '', ending] = name.split('.');
  const time = Number(place) * SEGMENT_MS;
  if (lost.some((at) => at >= time && at < time + SEGMENT_MS)) return null;
  return `${Number(place) % FILM_SEGMENTS}.${ending}`;
}
