import type { Project } from '../../../../shared/project/document.ts';
import { AUDIO_DEFAULTS } from '../../../../shared/project/item-defaults.ts';
import type { AudioItem } from '../../../../shared/project/sound.ts';
import { sourceAt, timelineAt } from '../../../../shared/project/time.ts';
import { type JoinWindow, previewJoins } from '../../../../shared/project/transition-windows.ts';
import { audioGainAt, isHeardVideo, layerSounds, soundIntervals } from '../../../../shared/render/sound-layers.ts';
import { HOLD_AFTER, joinKey, PLAY_BEFORE } from '../playback/staging.ts';

/** A sound beside that of the main picture. */
export interface MixItem extends Pick<AudioItem, 'id' | 'mediaId' | 'start' | 'in' | 'duration' | 'pan'> {
  speed: number;
  keepPitch: boolean;
  /** How loud it is at a time, while the join with this key is held. */
  gainAt(time: number, heldKey: string | undefined): number;
}

/** Both sides of a transition, and of a fade, along quarters of a sine: together they are equally loud throughout. */
export const inGain = (progress: number) => Math.sin((Math.PI * progress) / 2);
export const outGain = (progress: number) => Math.cos((Math.PI * progress) / 2);

export function mixItems(project: Project): MixItem[] {
  const sounding = soundIntervals(project);
  const sounds = [...project.music, ...project.sfx, ...layerSounds(project)].map((item): MixItem => {
    return { ...item, speed: 1, keepPitch: true, gainAt: (time) => audioGainAt(item, time, sounding) };
  });
  return [...sounds, ...previewJoins(project).flatMap((join) => incomingSound(project, join))];
}

/** The piece that comes in is heard from here until the main picture plays it. It runs ahead of that, in silence. */
function incomingSound(project: Project, join: JoinWindow): MixItem[] {
  const { b: clip, from, to } = join;
  const { mediaId, speed, keepPitch, volume } = clip;
  if (volume <= 0 || !isHeardVideo(project.media.find(({ id }) => id === mediaId))) return [];
  const start = Math.max(from - PLAY_BEFORE, timelineAt(clip, 0));
  const key = joinKey(join);
  const gainAt = (time: number, heldKey: string | undefined) => {
    if (time < from) return 0;
    if (time < to) return volume * inGain((time - from) / (to - from));
    return heldKey === key ? volume : 0;
  };
  const place = { start, in: sourceAt(clip, start), duration: to + HOLD_AFTER - start, pan: AUDIO_DEFAULTS.pan };
  return [{ id: `transition-${key}`, mediaId, ...place, speed, keepPitch, gainAt }];
}
