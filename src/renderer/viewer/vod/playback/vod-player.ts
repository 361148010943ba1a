import { clamp } from '../../../../shared/clamp.ts';
import type { VodId } from '../../../../shared/links/vod-ids.ts';
import type { VodInfo } from '../../../../shared/vods/vod-info.ts';
import { type Store, storeOf } from '../../../stores/store.ts';
import { hlsSource } from './hls-source.ts';
import { splitSource } from './split-source.ts';
import { hasNext, type PlaybackFailure, type VodSource } from './vod-source.ts';

export const SPEEDS = [1, 1.5, 2] as const;
const DEFAULT_FPS = 30;
/** Places that lie closer together show the same picture. */
const SAME_SECONDS = 0.0005;
/** A picture is shown from a hair after its beginning on: at the very border the browser may show the one before. */
const INTO_PICTURE = 0.001;
/** So often a place is set again that the element doesn't take: it may lie beyond its end. */
const MOST_TRIES = 3;

interface PlaybackState {
  /** The user wants it to play, whether it can at this moment or not. */
  readonly isPlaying: boolean;
  readonly isLoading: boolean;
  /** There has been a picture since it was opened, or tried again. */
  readonly hasShown: boolean;
  readonly failure: PlaybackFailure | null;
  /** As long as the VOD is by now. */
  readonly duration: number;
  readonly speed: number;
}

/** Plays an opened VOD. All times are the VOD's own, in seconds; only in here the element's are known. */
export interface VodPlayer {
  readonly vodId: VodId;
  readonly info: VodInfo;
  readonly video: HTMLVideoElement;
  readonly state: Store<PlaybackState>;
  /** Follows the playhead a few times a second. */
  readonly time: Store<number>;
  /** Which moment the picture shows, exactly; where it is on its way, the moment that it will show. */
  playhead(): number;
  seekTo(time: number): void;
  /** As `seekTo`, for many places in a row: those that the picture has no time for are left out. */
  scrubTo(time: number): void;
  stepFrame(direction: 1 | -1): void;
  toggle(): void;
  setSpeed(speed: number): void;
  setSound(level: number, isMuted: boolean): void;
  /** Gives up, until it is tried again. */
  fail(failure: PlaybackFailure): void;
  tryAgain(): void;
  /** Whether it can wait for the user to come back. */
  canRest(): boolean;
  rest(): void;
  goOn(): void;
  destroy(): void;
}

interface Start {
  readonly at: number;
  readonly plays: boolean;
}

export function createVodPlayer(vodId: VodId, info: VodInfo, { at, plays }: Start): VodPlayer {
  const { playback, growing, fps } = info;
  const video = document.createElement('video');
  video.playsInline = true;
  const life = new AbortController();
  const time = storeOf(at);
  const state = storeOf<PlaybackState>({
    isPlaying: plays,
    isLoading: true,
    hasShown: false,
    failure: null,
    duration: info.duration,
    speed: SPEEDS[0],
  });
  const change = (next: Partial<PlaybackState>) => {
    const before = state.current();
    const isNew = Object.entries(next).some(([key, value]) => before[key as keyof PlaybackState] !== value);
    if (isNew) state.emit({ ...before, ...next });
  };
  let sound = { level: 1, isMuted: false };
  /** Where the user wants to be, until the picture is there. */
  let wanted: number | null = at;
  let tries = 0;
  let scrubbing: number | null = null;
  /** How much later the VOD's time was than the element's when last seen. */
  let lead = -INTO_PICTURE;
  let source = open(at);

  function open(from: number): VodSource {
    if (playback.kind === 'hls') return hlsSource({ video, url: playback.url, at: from, onFailure: fail });
    return splitSource({ video, addresses: playback, at: from, onChange: update, onFailure: fail });
  }

  const leadNow = () => {
    const seen = source.lead(video.currentTime);
    return seen === null ? lead : seen - INTO_PICTURE;
  };

  const hasPicture = () => video.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA && !video.seeking;

  function playhead(): number {
    if (wanted !== null) return wanted;
    lead = leadNow();
    return Math.max(0, video.currentTime + lead);
  }

  const place = (to: number) => {
    if (Math.abs(video.currentTime - (to - lead)) > SAME_SECONDS) video.currentTime = Math.max(0, to - lead);
  };

  function jump(to: number) {
    const { duration } = state.current();
    wanted = clamp(to, 0, duration || to);
    tries = 0;
    time.emit(wanted);
    // Before that the element forgets it.
    if (video.readyState > HTMLMediaElement.HAVE_NOTHING) place(wanted);
    // Where it stands already, no event follows.
    if (!video.seeking) settle();
  }

  /** The picture has arrived. Where the VOD's time turns out to lie elsewhere, it goes there once more. */
  function settle() {
    if (wanted === null || !hasPicture()) return;
    const seen = leadNow();
    const isRight = Math.abs(seen - lead) <= SAME_SECONDS && isAt(wanted);
    lead = seen;
    tries += 1;
    if (isRight || tries > MOST_TRIES) wanted = null;
    else place(wanted);
  }

  /** Whether the element has reached a time; it may have played on from there. */
  const isAt = (to: number) => {
    const past = video.currentTime - (to - lead);
    return past > -SAME_SECONDS && past < 1;
  };

  function update() {
    settle();
    const { isPlaying, hasShown, failure } = state.current();
    if (scrubbing !== null && wanted === null) {
      const next = scrubbing;
      scrubbing = null;
      jump(next);
    }
    if (!failure) source.follow(isPlaying);
    const isReady = hasPicture() && (hasNext(video) || video.ended);
    const shows = hasShown || isReady;
    change({ hasShown: shows, isLoading: !shows || video.seeking || source.isStalled() });
    time.emit(playhead());
  }

  function fail(failure: PlaybackFailure) {
    if (state.current().failure) return;
    source.stop();
    change({ failure, isPlaying: false });
    source.follow(false);
  }

  const on = (events: string, handle: () => void) => {
    for (const event of events.split(' ')) video.addEventListener(event, handle, life);
  };
  on('timeupdate play seeking seeked canplay waiting playing loadeddata', update);
  on('loadedmetadata', () => wanted !== null && place(wanted));
  on('ended', () => change({ isPlaying: false }));
  on('pause', () => {
    // Somebody else than this player has paused it: a key of the keyboard, or the system.
    if (playback.kind === 'hls' && !video.ended && !video.seeking) change({ isPlaying: false });
    update();
  });
  on('durationchange', () => {
    const { duration } = state.current();
    if ((growing || !info.duration) && Number.isFinite(video.duration)) {
      change({ duration: Math.max(duration, video.duration) });
    }
  });

  const setPlaying = (isPlaying: boolean) => {
    change({ isPlaying });
    update();
  };
  const seekTo = (to: number) => {
    scrubbing = null;
    jump(to);
  };
  const applySound = () => {
    source.heard.volume = sound.level;
    source.heard.muted = sound.isMuted;
  };
  const applySpeed = () => {
    const { speed } = state.current();
    for (const element of [video, source.heard]) {
      element.defaultPlaybackRate = speed;
      element.playbackRate = speed;
    }
  };
  return {
    vodId,
    info,
    video,
    state,
    time,
    playhead,
    seekTo,
    scrubTo: (to) => {
      if (wanted === null) jump(to);
      else scrubbing = to;
    },
    stepFrame: (direction) => {
      setPlaying(false);
      seekTo(playhead() + direction / (fps ?? DEFAULT_FPS));
    },
    toggle: () => {
      const { isPlaying, failure } = state.current();
      if (failure) return;
      if (!isPlaying && video.ended) seekTo(0);
      setPlaying(!isPlaying);
    },
    setSpeed: (speed) => {
      change({ speed });
      applySpeed();
    },
    setSound: (level, isMuted) => {
      sound = { level, isMuted };
      applySound();
    },
    fail,
    tryAgain: () => {
      const from = playhead();
      source.destroy();
      wanted = from;
      scrubbing = null;
      lead = -INTO_PICTURE;
      change({ failure: null, isPlaying: true, isLoading: true, hasShown: false });
      source = open(from);
      applySound();
      applySpeed();
    },
    canRest: () => source.rest !== undefined && hasPicture() && !state.current().failure,
    rest: () => {
      setPlaying(false);
      source.rest?.();
    },
    goOn: () => source.goOn?.(),
    destroy: () => {
      life.abort();
      source.destroy();
      video.remove();
    },
  };
}
