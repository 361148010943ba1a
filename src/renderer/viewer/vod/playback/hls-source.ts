import type { default as Hls, LoadPolicy, RetryConfig } from 'hls.js';
import workerPath from 'hls.js/dist/hls.worker.js?url';
import { pageAddress } from '../../../../shared/page-address.ts';
import { loadHls } from '../../player/player.ts';
import { leadAt } from './vod-clock.ts';
import { hasNext, type PlaybackFailure, setPlaying, type VodSource } from './vod-source.ts';

const AHEAD_SECONDS = 30;
/** A short way back needs no loading. */
const BEHIND_SECONDS = 90;
/** What a resting player keeps around its place. */
const HELD_BEFORE = 10;
const HELD_AFTER = 40;

/**
 * An outage is waited out: whoever watches the picture gives up, not the library. What the site refuses is final all the
 * same; 0 is an answer that broke off.
 */
const PATIENT: RetryConfig = {
  maxNumRetry: Number.POSITIVE_INFINITY,
  retryDelayMs: 1000,
  maxRetryDelayMs: 3000,
  shouldRetry: (_config, _count, _isTimeout, answer, usual) => usual || answer?.code === 0,
};
const patient = ({ default: usual }: LoadPolicy): LoadPolicy => ({
  default: { ...usual, timeoutRetry: PATIENT, errorRetry: PATIENT },
});

const isRefusal = (status = 0) => status >= 400 && status < 500;

interface HlsSourceOptions {
  readonly video: HTMLVideoElement;
  readonly url: string;
  /** Seconds into the VOD. */
  readonly at: number;
  readonly onFailure: (failure: PlaybackFailure) => void;
}

/** Plays a playlist with picture and sound. */
export function hlsSource({ video, url, at, onFailure }: HlsSourceOptions): VodSource {
  let hls: Hls | undefined;
  let Library: typeof Hls | undefined;
  let isOver = false;
  let hasRecovered = false;

  void loadHls().then((loaded) => {
    if (isOver) return;
    Library = loaded;
    hls = new Library({
      workerPath,
      // A segment is long, and shows its picture before it has all arrived.
      progressive: true,
      enableWebVTT: false,
      enableCEA708Captions: false,
      maxBufferLength: AHEAD_SECONDS,
      maxMaxBufferLength: AHEAD_SECONDS,
      backBufferLength: BEHIND_SECONDS,
      // Always named: a VOD that still grows would begin at its newest seconds.
      startPosition: at,
      fragLoadPolicy: patient(Library.DefaultConfig.fragLoadPolicy),
      playlistLoadPolicy: patient(Library.DefaultConfig.playlistLoadPolicy),
    });
    hls.on(Library.Events.ERROR, (_, { fatal, type, details, error, response, errorAction }) => {
      if (!hls || !Library) return;
      // For its first playlist the library asks on and on, also when the site refuses it and there is no other.
      const canGoOn = errorAction?.nextAutoLevel !== undefined || hls.levels.some((level) => level.details);
      if (!fatal && (canGoOn || !isRefusal(response?.code))) return;
      console.warn(`[vod] ${type} / ${details}: ${error.message}`);
      if (type === Library.ErrorTypes.MEDIA_ERROR && !hasRecovered) {
        hasRecovered = true;
        hls.recoverMediaError();
        return;
      }
      onFailure({ cause: 'error', type, details, status: response?.code });
    });
    hls.loadSource(pageAddress(url));
    hls.attachMedia(video);
  });

  const free = (startOffset: number, endOffset: number) => {
    if (Library) hls?.trigger(Library.Events.BUFFER_FLUSHING, { startOffset, endOffset, type: null });
  };
  return {
    heard: video,
    lead: (place) => leadAt(hls?.levels.flatMap(({ details }) => details?.fragments ?? []) ?? [], place),
    follow: (isWanted) => setPlaying(video, isWanted),
    isStalled: () => !video.paused && !hasNext(video),
    rest: () => {
      hls?.pauseBuffering();
      hls?.stopLoad();
      const place = video.currentTime;
      if (place > HELD_BEFORE) free(0, place - HELD_BEFORE);
      if (place + HELD_AFTER < video.duration) free(place + HELD_AFTER, Number.POSITIVE_INFINITY);
    },
    goOn: () => {
      hls?.resumeBuffering();
      hls?.startLoad(video.currentTime);
    },
    stop: () => hls?.stopLoad(),
    destroy: () => {
      isOver = true;
      hls?.destroy();
    },
  };
}
