import { edgeWindows } from '../../../../shared/project/transition-windows.ts';
import { type Store, storeOf } from '../../../stores/store.ts';
import type { EditorStore } from '../../controller/editor-store.ts';
import type { NowShowing } from '../playback/now-showing.ts';
import type { Reel } from '../playback/reel.ts';
import { joinKey, type Staging } from '../playback/staging.ts';
import { followLoudness, type Loudness, NO_LOUDNESS } from './loudness.ts';
import { inGain, outGain } from './mix-items.ts';
import { bypass, isAwake, isRouted, route, setPreviewSound, setVideoLevel } from './sound-output.ts';
import { createVoices } from './voices.ts';

/** A video that has not moved for so long after it began to play stands still for good. */
const FROZEN_MS = 1000;
/** So many times as long is waited for a sound device that is slow to wake. */
const PATIENCE = 4;

export interface PreviewSound {
  /** How loud the user listens; 0 while muted. */
  listen(level: number): void;
  /** Whether the mix is brought to the common loudness. */
  bringToLoudness(on: boolean): void;
  readonly loudness: Store<Loudness>;
  /** Measures the loudness again. */
  tryAgain(): void;
  /** Grows whenever the main video has to be made anew. */
  readonly generation: Store<number>;
  start(): () => void;
}

/** What the preview sounds like: as the rendered file will. */
export function previewSound(
  { now, subscribe }: Pick<EditorStore, 'now' | 'subscribe'>,
  showing: NowShowing,
  picture: Reel,
): PreviewSound {
  const voices = createVoices();
  const loudness = storeOf(NO_LOUDNESS);
  const generation = storeOf(0);
  const measuring = followLoudness(strovia.measureLoudness, (next) => {
    loudness.emit(next);
    follow();
  });
  let listening = 1;
  let isLoudnessOn = false;
  /** The video and its file whose progress was looked at since it began to play. */
  let watched = '';
  let check: ReturnType<typeof setTimeout> | undefined;

  function follow() {
    const { project, time, playing, rate, dragging } = now();
    if (!project) return;
    // A gesture shows a new project with every move, and only the last may be one to measure.
    if (!dragging) measuring.follow(isLoudnessOn ? project : undefined);
    const staging = showing.now();
    const level = loudness.current().level;
    const master = edgeWindows(project)
      .filter(({ from, to }) => from <= time && time < to)
      .map(({ kind, from, to }) => (kind === 'opening' ? inGain : outGain)((time - from) / (to - from)))
      .reduce((product, gain) => product * gain, project.settings.masterVolume);
    setPreviewSound(level, master, listening);

    const video = picture.element();
    if (video) {
      route(video);
      setVideoLevel(video, mainGain(staging, time), master * listening, level);
      watch(video, playing);
    }
    voices.follow(project, time, playing && rate === 1, staging.held && joinKey(staging.held));
  }

  /** Some machines let a video stand still as soon as its sound goes through the chain. It then plays without. */
  function watch(video: HTMLVideoElement, playing: boolean) {
    const now = playing ? `${generation.current()} ${video.src}` : '';
    if (now === watched) return;
    watched = now;
    clearTimeout(check);
    if (playing && isRouted(video)) lookIfFrozen(video, video.currentTime, PATIENCE);
  }

  function lookIfFrozen(video: HTMLVideoElement, from: number, patience: number) {
    const wasAwake = isAwake();
    check = setTimeout(() => {
      if (video.paused || video.readyState < 3 || video.currentTime !== from) return;
      if (!wasAwake && patience > 0) return lookIfFrozen(video, from, patience - 1);
      console.warn('[preview-sound] the video stood still, so its sound no longer passes the sound chain');
      bypass();
      generation.emit(generation.current() + 1);
    }, FROZEN_MS);
  }

  return {
    listen: (level) => {
      listening = level;
      follow();
    },
    bringToLoudness: (on) => {
      isLoudnessOn = on;
      follow();
    },
    loudness,
    tryAgain: measuring.tryAgain,
    generation,
    start: () => {
      const stops = [subscribe(follow), showing.subscribe(follow)];
      follow();
      return () => {
        for (const stop of stops) stop();
        clearTimeout(check);
        measuring.stop();
        voices.leaveAll();
      };
    },
  };
}

/** The clip's own volume, which falls through a transition; a copy that stands in sounds from the mix. */
function mainGain({ clip, window, held }: Staging, time: number): number {
  if (held) return 0;
  const fade = window ? outGain((time - window.from) / (window.to - window.from)) : 1;
  return (clip?.volume ?? 1) * fade;
}
