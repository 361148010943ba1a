import { attributesOf, entryAddress, playlistLines } from '../../hls/playlist-lines.ts';

export interface ListedSegment {
  /** The site's own count, which begins anew when the streamer's encoder reconnects. */
  readonly number: number;
  readonly url: string;
  /** Seconds. */
  readonly duration: number;
  /** When it begins, in epoch ms; null where the whole playlist tells no time. */
  readonly start: number | null;
  /** The timestamps break before it. */
  readonly afterBreak: boolean;
  /** The header that it needs. */
  readonly initUrl: string | null;
  readonly isAdvertisement: boolean;
}

interface LivePlaylist {
  /** Seconds. */
  readonly targetDuration: number;
  readonly segments: readonly ListedSegment[];
  /** The broadcast is over. */
  readonly ended: boolean;
}

interface Span {
  readonly from: number;
  readonly to: number;
}

export function readLivePlaylist(text: string, address: string): LivePlaylist {
  let number = 0;
  let targetDuration = 2;
  let ended = false;
  let initUrl: string | null = null;
  let next = { duration: 0, title: '', date: null as number | null, afterBreak: false };
  const listed: (ListedSegment & { readonly title: string })[] = [];
  const advertisements: Span[] = [];
  for (const { tag, value } of playlistLines(text)) {
    if (tag === null) {
      const { date, ...entry } = next;
      const last = listed.at(-1);
      const start = date ?? (last && last.start !== null ? last.start + last.duration * 1000 : null);
      listed.push({ ...entry, number, url: entryAddress(value, address), start, initUrl, isAdvertisement: false });
      number += 1;
      next = { duration: 0, title: '', date: null, afterBreak: false };
    } else if (tag === 'EXT-X-MEDIA-SEQUENCE') number = Number(value);
    else if (tag === 'EXT-X-TARGETDURATION') targetDuration = Number(value) || targetDuration;
    else if (tag === 'EXT-X-PROGRAM-DATE-TIME') next.date = dateIn(value);
    else if (tag === 'EXT-X-DISCONTINUITY') next.afterBreak = true;
    else if (tag === 'EXT-X-ENDLIST') ended = true;
    else if (tag === 'EXT-X-MAP') initUrl = entryAddress(attributesOf(value).URI ?? '', address);
    else if (tag === 'EXT-X-DATERANGE') advertisements.push(...advertisementIn(value));
    else if (tag === 'EXTINF') {
      next.duration = Number.parseFloat(value) || 0;
      next.title = value.replace(/^[^,]*,?/, '');
    } else if (tag === 'EXT-X-BYTERANGE' || (tag === 'EXT-X-KEY' && attributesOf(value).METHOD !== 'NONE')) {
      throw new Error(`a live playlist needs ${tag}, which we can't play`);
    }
  }
  const segments = withFirstTimes(listed).map(({ title, ...segment }) => ({
    ...segment,
    isAdvertisement: title.includes('Amazon') || advertisements.some((span) => liesIn(segment, span)),
  }));
  return { targetDuration, segments, ended };
}

function dateIn(value: string): number | null {
  const date = Date.parse(value);
  return Number.isNaN(date) ? null : date;
}

/** Some playlists tell the time in their middle only: what stands before is reckoned back from there. */
function withFirstTimes<Segment extends ListedSegment>(listed: readonly Segment[]): Segment[] {
  const first = listed.findIndex(({ start }) => start !== null);
  let end = listed[first]?.start ?? null;
  const before = listed.slice(0, Math.max(0, first)).toReversed();
  const timed = before.map((segment) => {
    end = end === null ? null : end - segment.duration * 1000;
    return { ...segment, start: end };
  });
  return [...timed.toReversed(), ...listed.slice(timed.length)];
}

function advertisementIn(value: string): Span[] {
  const { ID = '', CLASS, DURATION, 'START-DATE': date, 'END-DATE': end } = attributesOf(value);
  if (CLASS !== 'twitch-stitched-ad' && !ID.startsWith('stitched-ad-')) return [];
  const from = dateIn(date ?? '');
  if (from === null) return [];
  const to = DURATION === undefined ? dateIn(end ?? '') : from + Number(DURATION) * 1000;
  return [{ from, to: to ?? Number.POSITIVE_INFINITY }];
}

function liesIn({ start, duration }: ListedSegment, { from, to }: Span) {
  const middle = (start ?? Number.NaN) + duration * 500;
  return middle >= from && middle < to;
}
