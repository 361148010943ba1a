import type { Project } from '../../../../shared/project/document.ts';
import { sourceAt } from '../../../../shared/project/time.ts';
import { mediaFileSrc } from '../../../frame/media-address.ts';
import { elementRate } from '../playback/element-rate.ts';
import { type Follower, follower } from '../playback/follower.ts';
import { letGo } from '../playback/reel.ts';
import { READY_BEFORE } from '../playback/staging.ts';
import { type MixItem, mixItems } from './mix-items.ts';
import { type Output, previewOutput, takeSound } from './sound-output.ts';

/** What plays one sound of the mix. */
interface Voice {
  element: HTMLAudioElement;
  follower: Follower;
  panner: StereoPannerNode;
  gain: GainNode;
  /** The chain that it was made for. */
  output: Output;
}

/** Plays every sound that lies beside the main track, in step with the playhead. */
export function createVoices() {
  const voices = new Map<string, Voice>();
  let mix: { of: Project; items: MixItem[] } | undefined;

  function leave(id: string) {
    const voice = voices.get(id);
    if (!voice) return;
    voice.follower.end();
    letGo(voice.element);
    voice.panner.disconnect();
    voices.delete(id);
  }

  function voiceOf({ id, mediaId }: MixItem, output: Output): Voice {
    if (voices.get(id)?.output !== output) leave(id);
    const voice = voices.get(id) ?? createVoice(output);
    voices.set(id, voice);
    const src = mediaFileSrc(mediaId);
    if (voice.element.getAttribute('src') !== src) voice.element.src = src;
    return voice;
  }

  return {
    follow: (project: Project, time: number, playing: boolean, heldKey: string | undefined) => {
      const output = previewOutput();
      if (!output) return;
      if (mix?.of !== project) mix = { of: project, items: mixItems(project) };
      const { items } = mix;
      // Loading a sound only when its turn has come would cost its beginning.
      const near = items.filter(({ start, duration }) => start - READY_BEFORE <= time && time < start + duration);
      for (const item of near) {
        const isRunning = playing && item.start <= time;
        const { element, follower, panner, gain } = voiceOf(item, output);
        gain.gain.value = item.gainAt(time, heldKey);
        panner.pan.value = item.pan / 100;
        element.preservesPitch = item.keepPitch;
        follower.follow(sourceAt(item, Math.max(time, item.start)), isRunning, elementRate(item.speed));
      }
      for (const [id, { element }] of voices) {
        if (!items.some((item) => item.id === id)) leave(id);
        else if (!near.some((item) => item.id === id)) element.pause();
      }
    },
    leaveAll: () => {
      for (const id of [...voices.keys()]) leave(id);
    },
  };
}

function createVoice(output: Output): Voice {
  const element = new Audio();
  element.preload = 'auto';
  // Left to itself it would spread a single channel by another law than renders go by.
  const panner = new StereoPannerNode(output.context, { channelCountMode: 'explicit' });
  const gain = takeSound(output, element);
  gain.connect(panner).connect(output.mix);
  return { element, follower: follower(element), panner, gain, output };
}
