import type { MediaFormat } from '../../../shared/links/look-ups/media-format.ts';
import { fetchFromSite, type SiteFetch } from '../fetching/fetch-from-site.ts';
import { type MediaPlaylist, PLAYLIST_MOST_BYTES, pieceList, readMediaPlaylist } from '../fetching/media-playlist.ts';
import { SiteError } from '../fetching/site-errors.ts';
import { type PagePlaylist, pagePlaylist, piecesPlaylist } from './page-playlist.ts';

/** What a format lists: for the page, and for whoever fetches its segments; null where only players can read it. */
interface Listed {
  readonly page: PagePlaylist;
  readonly segments: MediaPlaylist | null;
}

/** One height or the sound of an opened VOD that comes in segments. */
export function createVodFormat(first: MediaFormat) {
  let format = first;
  let listed: Listed | null = null;

  /**
   * What is over is read once; a broadcast that goes on lists more each time. Whoever is in a hurry hears soon that the
   * site can't be reached.
   */
  async function read(signal: AbortSignal, isHurried = false): Promise<Listed> {
    if (listed && listed.segments?.ended !== false) return listed;
    listed = await list(format, { signal, what: "the VOD's playlist", isHurried });
    return listed;
  }

  return {
    get format() {
      return format;
    },
    read,
    /** As last read, in seconds. */
    get seconds() {
      return listed?.segments?.seconds ?? 0;
    },
    addressOf: async (name: number, signal: AbortSignal) =>
      (listed?.page.addresses[name] ?? (await read(signal)).page.addresses[name]) || null,
    /** Its addresses are others now. */
    moveTo: (next: MediaFormat) => {
      format = next;
      listed = null;
    },
  };
}
export type VodFormat = ReturnType<typeof createVodFormat>;

async function list({ url, pieces, pieceSeconds, isHls }: MediaFormat, request: SiteFetch): Promise<Listed> {
  if (!isHls && pieces && pieceSeconds) {
    const segments = pieceList(url, pieces, pieceSeconds);
    return {
      page: piecesPlaylist(segments),
      segments: { segments, init: null, ended: true, seconds: pieces * pieceSeconds },
    };
  }
  const text = String(await fetchFromSite(url, { ...request, mostBytes: PLAYLIST_MOST_BYTES }));
  if (!text.startsWith('#EXTM3U')) throw new SiteError(`${request.what} isn't one`);
  return { page: pagePlaylist(text, url), segments: readMediaPlaylist(text, url) };
}
