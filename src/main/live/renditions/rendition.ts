import { bodyUpTo } from '../../core/body-up-to.ts';
import { readLivePlaylist } from './live-playlist.ts';
import { newSegments, type StreamSegment } from './segment-list.ts';
import type { StreamClock } from './stream-clock.ts';

/** Where the site has a stream in one quality. Sites sign the address for this user: it stands in no log. */
export interface RenditionSource {
  readonly url: string;
  readonly headers: Readonly<Record<string, string>>;
}

const PLAYLIST_LIMIT_MS = 4000;
const SEGMENT_LIMIT_MS = 8000;
const PLAYLIST_MAX_BYTES = 4_000_000;
const SEGMENT_MAX_BYTES = 200_000_000;
/** A playlist that was read a moment ago serves the next reader too. */
const FRESH_SHARE = 0.2;
const KEPT_MS = 120_000;
const SILENT_MS = 10_000;

/** The site's own refusal, in place of an answer. */
export class RefusedError extends Error {
  readonly status: number;

  constructor(status: number) {
    super(`the site answers HTTP ${status}`);
    this.status = status;
  }
}

/** One quality of an open stream: what its playlist has listed lately, each segment fetched once for all who want it. */
export function createRendition(quality: string, first: RenditionSource, clock: StreamClock) {
  let source = first;
  let segments: readonly StreamSegment[] = [];
  let targetDuration = 2;
  let ended = false;
  let refused = false;
  let reading: Promise<void> | null = null;
  let readAt = Number.NEGATIVE_INFINITY;
  let newAt = performance.now();
  const underway = new Map<string, Promise<Buffer>>();
  const headers = new Map<string, Promise<Buffer>>();

  async function read() {
    const from = source;
    try {
      const body = await fetchFrom(from, from.url, PLAYLIST_LIMIT_MS, PLAYLIST_MAX_BYTES);
      if (from !== source) return;
      const listed = readLivePlaylist(body.toString(), from.url);
      const added = newSegments(segments, clock(listed.segments));
      const edge = (added.at(-1) ?? segments.at(-1))?.start ?? 0;
      segments = [...segments, ...added].filter(({ start }) => start > edge - KEPT_MS);
      ({ targetDuration, ended } = listed);
      refused = false;
      readAt = performance.now();
      if (added.length > 0) newAt = readAt;
    } catch (error) {
      if (from === source) refused = error instanceof RefusedError;
      throw error;
    }
  }

  return {
    quality,
    /** Seconds. */
    get targetDuration() {
      return targetDuration;
    },
    /** In their order, also those that the site has dropped from its list: a tile that waits for another needs them. */
    get segments() {
      return segments;
    },
    get ended() {
      return ended;
    },
    /** The site has turned the address away, or brought nothing new for a while. */
    get isDead() {
      return refused || performance.now() - newAt > SILENT_MS;
    },
    /** Goes on from another address. */
    moveTo(next: RenditionSource) {
      source = next;
      ended = refused = false;
      newAt = performance.now();
      readAt = Number.NEGATIVE_INFINITY;
      reading = null;
    },
    /** Looks for new segments. */
    refresh(): Promise<void> {
      if (performance.now() - readAt < targetDuration * 1000 * FRESH_SHARE) return Promise.resolve();
      const run = reading ?? read();
      reading = run;
      const done = () => {
        if (reading === run) reading = null;
      };
      run.then(done, done);
      return run;
    },
    /** A segment's bytes. Whoever asks while they come gets the same. */
    bytesOf({ url }: StreamSegment): Promise<Buffer> {
      const bytes = underway.get(url) ?? fetchFrom(source, url, SEGMENT_LIMIT_MS, SEGMENT_MAX_BYTES);
      underway.set(url, bytes);
      const done = () => underway.delete(url);
      bytes.then(done, done);
      return bytes;
    },
    /** The header that segments of this address need. */
    headerAt(url: string): Promise<Buffer> {
      const header = headers.get(url) ?? fetchFrom(source, url, SEGMENT_LIMIT_MS, SEGMENT_MAX_BYTES);
      headers.set(url, header);
      header.catch(() => headers.delete(url));
      return header;
    },
  };
}
export type Rendition = ReturnType<typeof createRendition>;

async function fetchFrom({ headers }: RenditionSource, url: string, limitMs: number, maxBytes: number) {
  const answer = await fetch(url, { headers, signal: AbortSignal.timeout(limitMs) });
  if (!answer.ok) {
    answer.body?.cancel().catch(() => {});
    throw new RefusedError(answer.status);
  }
  const body = await bodyUpTo(maxBytes, answer);
  if (!body) throw new Error(`an answer of a stream has more than ${maxBytes} bytes`);
  return body;
}
