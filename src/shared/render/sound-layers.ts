import type { Project } from '../project/document.ts';
import { AUDIO_DEFAULTS } from '../project/item-defaults.ts';
import type { Media } from '../project/media.ts';
import { isVideoLayer } from '../project/overlay.ts';
import { type AudioItem, audioLevel, DUCK_LEVEL } from '../project/sound.ts';
import { clipEnd } from '../project/time.ts';

export function isHeardVideo(media: Media | undefined): media is Media {
  return media?.kind === 'video' && media.hasAudio;
}

/** The sound of video layers, as the items that music and effects are. */
export function layerSounds(project: Project): AudioItem[] {
  return project.overlays.filter(isVideoLayer).flatMap((layer) => {
    const { id, mediaId, start, duration, volume = 0 } = layer;
    if (volume <= 0 || !isHeardVideo(project.media.find((item) => item.id === mediaId))) return [];
    return [{ ...AUDIO_DEFAULTS, id, mediaId, start, in: layer.in, duration, volume }];
  });
}

/** Everything that sounds beside the main track. */
export function audioLayers(project: Project): { item: AudioItem; media: Media }[] {
  return [...project.music, ...project.sfx, ...layerSounds(project)].flatMap((item) => {
    const media = project.media.find(({ id }) => id === item.mediaId);
    return media?.hasAudio && audioLevel(item) > 0 ? [{ item, media }] : [];
  });
}

/** From a time up to, but not including, another. */
export type Interval = readonly [from: number, to: number];

/** When the main track's own sound plays, which ducked items give way to. */
export function soundIntervals(project: Project): Interval[] {
  return project.video
    .filter((clip) => clip.volume > 0 && isHeardVideo(project.media.find(({ id }) => id === clip.mediaId)))
    .map((clip) => [clip.start, clipEnd(clip)]);
}

/** An item's gain at a time, as the render's filters make it. */
export function audioGainAt(item: AudioItem, time: number, sounding: readonly Interval[]): number {
  const local = time - item.start;
  if (local < 0 || local >= item.duration) return 0;
  const rise = item.fadeIn > 0 ? local / Math.min(item.fadeIn, item.duration) : 1;
  const fall = item.fadeOut > 0 ? (item.duration - local) / Math.min(item.fadeOut, item.duration) : 1;
  const ducked = item.duck && sounding.some(([from, to]) => from <= time && time < to);
  return audioLevel(item) * Math.min(1, rise, fall) * (ducked ? DUCK_LEVEL : 1);
}
