import type { Project } from '../../../shared/project/document.ts';
import { sourceAt } from '../../../shared/project/time.ts';
import { mediaFileSrc } from '../../workspace/files/media-address.ts';
import { elementRate } from '../playback/element-rate.ts';
import { keepInStep } from '../playback/keep-in-step.ts';
import { letGo } from '../playback/reel.ts';
import { type MixItem, mixItems } from './mix-items.ts';
import { type Output, previewOutput, wake } from './sound-output.ts';

/** What plays one sound of the mix. */
interface Voice {
  element: HTMLAudioElement;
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
    letGo(voice.element);
    voice.gain.disconnect();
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
      const heard = items.filter(({ start, duration }) => start <= time && time < start + duration);
      for (const item of heard) {
        const { element, panner, gain } = voiceOf(item, output);
        gain.gain.value = item.gainAt(time, heldKey);
        panner.pan.value = item.pan / 100;
        element.preservesPitch = item.keepPitch;
        if (playing) wake();
        keepInStep(element, sourceAt(item, time), playing, elementRate(item.speed));
      }
      for (const [id, { element }] of voices) {
        if (!items.some((item) => item.id === id)) leave(id);
        else if (!heard.some((item) => item.id === id)) element.pause();
      }
    },
    leaveAll: () => {
      for (const id of [...voices.keys()]) leave(id);
    },
  };
}

function createVoice(output: Output): Voice {
  const { context, mix } = output;
  const element = new Audio();
  element.preload = 'auto';
  const panner = context.createStereoPanner();
  // One channel would be spread by another law than renders go by, and be quieter in the middle.
  panner.channelCountMode = 'explicit';
  const gain = context.createGain();
  context.createMediaElementSource(element).connect(panner).connect(gain).connect(mix);
  return { element, panner, gain, output };
}
