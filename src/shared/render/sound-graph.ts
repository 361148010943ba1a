import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { type JoinWindow, joinWindows } from '../project/transition-windows.ts';
import { decimal } from './numbers.ts';
import { segmentFrameCounts } from './output.ts';
import type { Graph } from './render-plan.ts';
import { soundSegments } from './segments.ts';
import {
  AUDIO_FORMAT,
  audioShape,
  CLIP_SOUND,
  COUNTED,
  type LoudnessLevel,
  loudnessFilter,
  SAMPLE_RATE,
  speedAudio,
} from './sound-filters.ts';
import { soundInput } from './sound-input.ts';
import { audioLayers, isHeardVideo, soundIntervals } from './sound-layers.ts';
import { ownSoundFades, transitionSounds } from './transition-sound.ts';

/** A clip's sound from an input, at its speed and volume, with exactly so many samples. */
export function clipSoundFilter(input: number, clip: Clip, samples: number): string {
  const filters = [
    CLIP_SOUND,
    'apad',
    ...speedAudio(clip),
    AUDIO_FORMAT,
    `volume=${decimal(clip.volume, 3)}`,
    `atrim=end_sample=${samples}`,
    COUNTED,
  ];
  return `[${input}:a]${filters.join(',')}`;
}

/** Mixes the sound of the edit, ending on [amix], and tells whether there is anything to hear. */
export function mixSound(graph: Graph, project: Project): boolean {
  const windows = joinWindows(project);
  const segments = soundSegments(project);
  const samples = segmentFrameCounts(
    segments.map(({ duration }) => duration),
    SAMPLE_RATE,
  );
  let isHeard = false;
  for (const [index, segment] of segments.entries()) {
    const count = samples[index] ?? 0;
    if (segment.kind === 'gap' || !isHeardVideo(segment.media)) {
      graph.filters.push(`anullsrc=r=${SAMPLE_RATE}:cl=stereo,atrim=end_sample=${count},${AUDIO_FORMAT}[a${index}]`);
      continue;
    }
    const { clip, media, duration } = segment;
    isHeard ||= clip.volume > 0;
    const input = soundInput(graph, media, clip.in, duration * clip.speed);
    const fades = ownSoundFades(windows, clip);
    graph.filters.push(`${[clipSoundFilter(input, clip, count), ...fades].join(',')}[a${index}]`);
  }

  const layers = [...layerInputs(graph, project), ...borrowedInputs(graph, project, windows)];
  const main = segments.map((_, index) => `[a${index}]`).join('');
  graph.filters.push(`${main}concat=n=${segments.length}:v=0:a=1${layers.length > 0 ? '[asrc]' : '[amix]'}`);
  if (layers.length > 0) {
    const mix = `amix=inputs=${layers.length + 1}:duration=first:normalize=0`;
    graph.filters.push(`[asrc]${layers.join('')}${mix}[amix]`);
  }
  return project.settings.masterVolume > 0 && (isHeard || layers.length > 0);
}

function layerInputs(graph: Graph, project: Project): string[] {
  const sounding = soundIntervals(project);
  return audioLayers(project).map(({ item, media }, index) => {
    const duration = decimal(item.duration, 3);
    const input = soundInput(graph, media, item.in, item.duration);
    const filters = [
      CLIP_SOUND,
      AUDIO_FORMAT,
      'apad',
      `atrim=duration=${duration}`,
      COUNTED,
      ...audioShape(item, sounding),
    ];
    graph.filters.push(`[${input}:a]${filters.join(',')}[m${index}]`);
    return `[m${index}]`;
  });
}

function borrowedInputs(graph: Graph, project: Project, windows: readonly JoinWindow[]): string[] {
  const heard = transitionSounds(windows).flatMap((sound) => {
    const media = project.media.find(({ id }) => id === sound.clip.mediaId);
    return sound.clip.volume > 0 && isHeardVideo(media) ? [{ ...sound, media }] : [];
  });
  return heard.map(({ clip, media, start, duration, in: from, fades }, index) => {
    const input = soundInput(graph, media, from, duration * clip.speed);
    const samples = Math.round(duration * SAMPLE_RATE);
    const delay = `adelay=delays=${Math.round(start * SAMPLE_RATE)}S:all=1`;
    graph.filters.push(`${[clipSoundFilter(input, clip, samples), ...fades, delay].join(',')}[ts${index}]`);
    return `[ts${index}]`;
  });
}

/** The mix at its final loudness. What has nothing to hear is not made louder. */
export function finishedSoundFilter(
  project: Project,
  isHeard: boolean,
  loudness: LoudnessLevel | null | undefined,
  fades: readonly string[] = [],
): string {
  const filters = [
    ...(loudness && isHeard ? [loudnessFilter(loudness)] : []),
    `volume=${decimal(project.settings.masterVolume, 3)}`,
    `aresample=${SAMPLE_RATE}`,
    ...fades,
  ];
  return `[amix]${filters.join(',')}[aout]`;
}
