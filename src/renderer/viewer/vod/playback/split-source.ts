import { pageAddress } from '../../../../shared/page-address.ts';
import { splitStep } from './split-step.ts';
import { hasNext, type PlaybackFailure, setPlaying, type VodSource } from './vod-source.ts';

interface SplitSourceOptions {
  readonly video: HTMLVideoElement;
  readonly addresses: { readonly video: string; readonly audio: string };
  readonly at: number;
  readonly onChange: () => void;
  readonly onFailure: (failure: PlaybackFailure) => void;
}

const half = (element: HTMLMediaElement) => ({
  time: element.currentTime,
  isSeeking: element.seeking,
  isReady: hasNext(element),
});

const ERRORS = [undefined, 'aborted', 'network', 'decode', 'not-supported'];

/** Plays a file with the picture and one with the sound, in step. */
export function splitSource({ video, addresses, at, onChange, onFailure }: SplitSourceOptions): VodSource {
  const sound = document.createElement('audio');
  const life = new AbortController();
  let isWanted = false;
  for (const [element, type] of [
    [video, 'video'],
    [sound, 'audio'],
  ] as const) {
    const fail = () => onFailure({ cause: 'error', type, details: ERRORS[element.error?.code ?? 0] });
    element.addEventListener('error', fail, life);
    element.preload = 'auto';
    element.src = pageAddress(addresses[type]);
    element.currentTime = at;
  }
  video.muted = true;
  for (const event of ['seeked', 'canplay', 'waiting', 'playing']) sound.addEventListener(event, onChange, life);
  video.addEventListener('seeking', () => (sound.currentTime = video.currentTime), life);

  return {
    heard: sound,
    lead: () => 0,
    follow: (wanted) => {
      isWanted = wanted;
      const { jump, play } = splitStep(half(video), half(sound), wanted);
      if (jump) sound.currentTime = video.currentTime;
      for (const element of [video, sound]) setPlaying(element, play);
    },
    isStalled: () => isWanted && !(hasNext(video) && hasNext(sound)),
    stop: () => {},
    destroy: () => {
      life.abort();
      for (const element of [video, sound]) {
        element.pause();
        element.removeAttribute('src');
        // Otherwise the browser keeps the connection.
        element.load();
      }
    },
  };
}
