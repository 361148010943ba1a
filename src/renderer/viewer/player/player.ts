import type Hls from 'hls.js';
import workerPath from 'hls.js/dist/hls.worker.js?url';
import { pageAddress } from '../../../shared/page-address.ts';
import { clockAt, listedAt, placeOf } from './playlist-clock.ts';

/** Seconds kept behind and before the playing place; by default the library would keep everything. */
const BUFFER_SECONDS = 20;

/** A newest segment, as a playlist has just listed it. */
export interface NewSegment {
  /** Where it ends on the playlist's clock (epoch ms). */
  end: number;
  /** The longest that its segments last, in milliseconds. */
  target: number;
}

interface PlayerOptions {
  address: string;
  /** The time on the playlist's clock to begin at; without it a live playlist begins where it is safe. */
  from?: number;
  onFatal: (what: string) => void;
  onNewSegment?: (segment: NewSegment) => void;
}

/** One video element and what fills it. */
export interface Player {
  readonly video: HTMLVideoElement;
  /** What the playlist's own clock (epoch ms) says to the shown picture, also while it jumps; null before there is one. */
  time(): number | null;
  /** Jumps by so many milliseconds. Answers false, and stays, where the playlist doesn't reach there. */
  jump(ms: number): boolean;
  /** Goes on after a pause, where a live broadcast is by now. */
  resume(): void;
  /** Seconds behind the newest segment. */
  latency(): number;
  destroy(): void;
}

let loading: Promise<typeof Hls> | undefined;
/** The library is large, so it comes when a screen first needs it. */
export function loadHls() {
  loading ??= import('hls.js').then((module) => module.default);
  return loading;
}

/** Loads a playlist into a video element of its own, which stands still until it is told to play. */
export async function createPlayer({ address, from, onFatal, onNewSegment }: PlayerOptions): Promise<Player> {
  const Library = await loadHls();
  const video = document.createElement('video');
  video.playsInline = true;
  video.muted = true;
  const hls = new Library({
    workerPath,
    backBufferLength: BUFFER_SECONDS,
    maxBufferLength: BUFFER_SECONDS,
    autoStartLoad: false,
  });
  const segments = () => hls.latestLevelDetails?.fragments ?? hls.levels[0]?.details?.fragments ?? [];
  let newest = -1;
  /** Where the shown picture stands, or what the user wants to see in its place. */
  let seen: number | null = null;
  hls.on(Library.Events.MANIFEST_PARSED, () => {
    hls.startLoad(from === undefined ? -1 : (placeOf(segments(), from) ?? -1));
  });
  hls.on(Library.Events.ERROR, (_, { fatal, details }) => fatal && onFatal(details));
  hls.on(Library.Events.LEVEL_UPDATED, (_, { details }) => {
    const last = details.fragments.at(-1);
    if (!last?.programDateTime || last.sn === newest) return;
    newest = last.sn;
    onNewSegment?.({ end: last.programDateTime + last.duration * 1000, target: details.targetduration * 1000 });
  });
  hls.loadSource(pageAddress(address));
  hls.attachMedia(video);
  return {
    video,
    time: () => {
      if (!video.seeking && video.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA) seen = video.currentTime;
      return seen === null ? null : (clockAt(segments(), seen) ?? listedAt(segments(), seen));
    },
    jump: (ms) => {
      const from = video.currentTime;
      const to = from + ms / 1000;
      if (to < (segments()[0]?.start ?? 0)) return false;
      if (!video.seeking) seen = from;
      video.currentTime = to;
      return true;
    },
    resume: () => {
      const live = hls.liveSyncPosition;
      if (live !== null && live > video.currentTime) seen = video.currentTime = live;
      video.play().catch(() => {});
    },
    latency: () => hls.latency,
    destroy: () => {
      hls.destroy();
      video.remove();
    },
  };
}
