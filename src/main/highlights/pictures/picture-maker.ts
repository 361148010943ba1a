/*
 * Keeps a small set of VODs, each with its own queues, finished pictures and pause state, and
 * makes their pictures a few at a time. Highlight times go before times along the strip. Finished
 * pictures go out through publish, and strip times that won't come for now through missed. When
 * the site is too busy or out of reach, the VOD pauses, and a later request or a timer starts it
 * again.
 */
import type { VodPicture, VodStrip } from '../../../shared/highlights/vod-pictures.ts';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import { waitForTool } from '../../tools/tool-downloads.ts';
import { SiteBusyError, SiteUnreachableError } from '../../vods/fetching/site-errors.ts';
import type { PicturedVod } from '../vod-for-highlights.ts';
import { makeStrip } from './make-strip.ts';
import { pictureOf } from './one-picture.ts';
import { createPlaylistReader } from './playlist-reader.ts';

const VODS_KEPT = 4;
const AT_ONCE = 3;
const BUSY_PAUSE_MS = 10 * 60_000;
const RETRIES = 3;

interface PictureMakerOptions {
  readonly publish: (key: HighlightsKey, pictures: readonly VodPicture[]) => void;
  /** These won't come for now. */
  readonly missed: (key: HighlightsKey, times: readonly number[]) => void;
  /** How long a site that can't be reached is left alone, in ms. */
  readonly pauseMs?: number;
}

/** Makes small pictures of VODs for the viewer, and keeps those of the VODs that were last looked at. */
export function createPictureMaker(options: PictureMakerOptions) {
  const vods = new Map<HighlightsKey, PicturesOfVod>();

  function letGo(key: HighlightsKey, why: string) {
    vods.get(key)?.stop(new Error(why));
    vods.delete(key);
  }

  function holding(vod: PicturedVod): PicturesOfVod {
    // Compares the object and not just the key, so work that ends after its VOD was let go of
    // reports nothing, even if the same key has a new holder by then.
    const isHeld = () => vods.get(vod.key) === held;
    const held: PicturesOfVod = vods.get(vod.key) ?? picturesOfVod(vod.key, options, isHeld);
    held.moveTo(vod.playlist);
    // The last in the map is the one that was last asked for.
    vods.delete(vod.key);
    vods.set(vod.key, held);
    // A Map keeps the order of insertion, so the first key is the one asked for longest ago. A
    // fifth VOD pushes it out.
    const [oldest] = vods.keys();
    if (oldest && vods.size > VODS_KEPT) letGo(oldest, 'let go of');
    return held;
  }

  return {
    /** Those of highlights, in the order in which they are wanted. */
    want: (vod: PicturedVod, times: readonly number[]) => holding(vod).want(times),
    /** Those along the VOD. Answers the times whose pictures won't come. */
    wantFilm: (vod: PicturedVod, times: readonly number[]) => holding(vod).wantFilm(times),
    pictures: (key: HighlightsKey) => vods.get(key)?.pictures() ?? [],
    strip: (vod: PicturedVod, from: number, to: number) => holding(vod).strip(from, to),
    stopAll: () => {
      for (const key of [...vods.keys()]) letGo(key, 'stopped');
    },
  };
}

interface PicturesOfVod {
  moveTo(playlist: string): void;
  pictures(): VodPicture[];
  want(times: readonly number[]): void;
  wantFilm(times: readonly number[]): number[];
  strip(from: number, to: number): Promise<VodStrip | null>;
  stop(reason: Error): void;
}

function picturesOfVod(key: HighlightsKey, options: PictureMakerOptions, isHeld: () => boolean): PicturesOfVod {
  const { publish, missed, pauseMs = 60_000 } = options;
  const controller = new AbortController();
  const { signal } = controller;
  const playlists = createPlaylistReader(signal);
  const made = new Map<number, string>();
  // Times that failed though the site could be reached. They aren't tried again as long as this
  // VOD is held.
  const failed = new Set<number>();
  const running = new Set<number>();
  let playlist = '';
  /** Of highlights. */
  let queue: number[] = [];
  /** Along the VOD: those that wait, and all that were last wanted. */
  let film: number[] = [];
  // Also holds times that are being made or have failed, so that a failure in the highlight queue
  // can still be told to the strip.
  let filmWanted: ReadonlySet<number> = new Set();
  let busyUntil = 0;
  let wake: NodeJS.Timeout | undefined;
  /** How often in a row the site couldn't be reached. */
  let waits = 0;

  const isPaused = () => Date.now() < busyUntil;
  const isWanted = (time: number) => !made.has(time) && !failed.has(time) && !running.has(time);
  const tellMissed = (times: readonly number[]) => {
    if (times.length > 0 && isHeld()) missed(key, times);
  };

  // With wakes, the highlight queue stays and a timer goes on with it. Without, the queue is
  // dropped and work starts again at the first request after the pause. Waiting strip times are
  // told as missed either way.
  function pause(ms: number, wakes: boolean) {
    busyUntil = Math.max(busyUntil, Date.now() + ms);
    if (!wakes) queue = [];
    tellMissed(film.splice(0));
    // A timer left from a shorter pause would set busyUntil to 0 in the middle of a longer one.
    clearTimeout(wake);
    if (!wakes) return;
    wake = setTimeout(() => {
      busyUntil = 0;
      makePictures();
    }, ms);
  }

  function makePictures() {
    while (running.size < AT_ONCE && !isPaused() && !signal.aborted) {
      queue = queue.filter(isWanted);
      // A time can fail in the highlight queue while it also waits here; the filter below would
      // drop it without a word.
      tellMissed(film.filter((time) => failed.has(time)));
      film = film.filter(isWanted);
      const isFilm = queue.length === 0;
      const time = queue.shift() ?? film.shift();
      if (time === undefined) return;
      // Has to happen before the next turn of the loop, whose filters leave out what is running.
      running.add(time);
      void make(time, isFilm).finally(() => {
        running.delete(time);
        makePictures();
      });
    }
  }

  async function make(time: number, isFilm: boolean) {
    const miss = () => {
      // A highlight's failure is told only when the strip wants the same time.
      if (isFilm || filmWanted.has(time)) tellMissed([time]);
    };
    try {
      await waitForTool('ffmpeg', signal);
      const segments = await playlists.covering(playlist, time);
      const url = segments && (await pictureOf(segments, time, signal));
      signal.throwIfAborted();
      // The VOD doesn't reach this time yet. It isn't noted as failed, so it may be asked for
      // again.
      if (!url) return miss();
      waits = 0;
      made.set(time, url);
      if (isHeld()) publish(key, [{ time, url }]);
    } catch (error) {
      if (signal.aborted) return;
      miss();
      noteFailure(time, isFilm, error);
    }
  }

  function noteFailure(time: number, isFilm: boolean, error: unknown) {
    if (error instanceof SiteBusyError) {
      pause(BUSY_PAUSE_MS, false);
      console.warn(`[highlights] ${key}: the site said too many requests`);
      return;
    }
    // The reader forgets a playlist whose reading failed, so that counts as out of reach too.
    if (error instanceof SiteUnreachableError || !playlists.hasRead()) {
      // Back to the front, before pause is called, since a pause that doesn't wake empties the
      // queue.
      if (!isFilm) queue = [time, ...queue.filter((other) => other !== time)];
      // Several pictures may fail together; the first starts the pause, and the others don't count
      // as further waits. The first and second wait wake by themselves, the third gives up the
      // queue.
      if (!isPaused()) {
        waits += 1;
        pause(pauseMs, waits < RETRIES);
      }
    } else {
      failed.add(time);
    }
    const what = isFilm ? 'a picture of the strip' : "a highlight's picture";
    console.warn(`[highlights] ${key}: ${what} couldn't be made`, error);
  }

  return {
    moveTo: (next) => {
      playlist = next;
    },
    pictures: () => [...made].map(([time, url]) => ({ time, url })),
    want: (times) => {
      // Replaces what waited before, so times that are no longer wanted fall away.
      queue = times.filter(isWanted);
      makePictures();
    },
    wantFilm: (times) => {
      const wanted = times.filter((time) => !made.has(time));
      filmWanted = new Set(wanted);
      if (isPaused()) {
        film = [];
        // During a pause nothing is queued, so every time that has no picture yet is answered as
        // not coming.
        return wanted;
      }
      film = wanted.filter(isWanted);
      makePictures();
      return wanted.filter((time) => failed.has(time));
    },
    strip: async (from, to) => {
      if (isPaused() || to <= from) return null;
      await waitForTool('ffmpeg', signal);
      try {
        // If the VOD doesn't reach the end of the span, the strip is made from the segments that
        // are known.
        const segments = (await playlists.covering(playlist, to)) ?? (await playlists.known(playlist));
        return await makeStrip(segments, from, to, signal);
      } catch (error) {
        if (error instanceof SiteBusyError) pause(BUSY_PAUSE_MS, false);
        throw error;
      }
    },
    stop: (reason) => {
      controller.abort(reason);
      clearTimeout(wake);
    },
  };
}
