import { clamp } from '../clamp.ts';
import { clipRect } from '../project/clip-rect.ts';
import type { Project } from '../project/document.ts';
import { CLIP_DEFAULTS } from '../project/item-defaults.ts';
import type { Overlay } from '../project/overlay.ts';
import { projectLength } from '../project/queries.ts';
import { MIN_CLIP } from '../project/time.ts';
import { insertAtCut } from './arrange.ts';
import { deleteClips } from './delete-clips.ts';
import { moveClip, moveToRow } from './move-items.ts';
import { pinRows } from './pin-rows.ts';
import { withItems } from './place-items.ts';

/** Takes a clip off the main track and lays it over what is there, where its picture stood. */
export function liftedLayer(project: Project, id: string, start: number): Project {
  const clip = project.video.find((clip) => clip.id === id);
  const media = project.media.find((media) => media.id === clip?.mediaId);
  if (!clip || !media || media.kind === 'audio' || project.video.length < 2) return project;

  // A layer plays at normal speed, so it takes another time for the same stretch of its file.
  const isPicture = media.kind === 'image';
  const duration = isPicture ? clip.duration : Math.min(clip.duration * clip.speed, media.duration - clip.in);
  if (duration < MIN_CLIP) return project;

  const { mediaId, zoom, x, y } = clip;
  const layer: Overlay = {
    id,
    mediaId,
    start: Math.max(0, start),
    duration,
    ...clipRect(project, { mediaId, zoom, x, y }),
    rotation: 0,
    opacity: 1,
    fromTemplate: null,
    ...(isPicture ? {} : { in: clip.in, volume: clamp(clip.volume, 0, 2) }),
  };
  return withItems(deleteClips(pinRows(project), [id]), [{ lane: 'overlays', item: layer }]);
}

export function liftToLayer(project: Project, id: string, start: number, row: number): Project {
  const lifted = liftedLayer(project, id, start);
  return lifted === project ? project : moveToRow(lifted, id, start, row);
}

/** Makes a picture or a video layer a clip of the main track, whole and in the middle of the frame. */
export function lowerToMain(project: Project, id: string, time: number, magnet: boolean): Project {
  const overlay = project.overlays.find((overlay) => overlay.id === id);
  if (!overlay) return project;
  const { mediaId, duration, volume } = overlay;
  const clip = {
    ...CLIP_DEFAULTS,
    id,
    mediaId,
    start: projectLength(project),
    in: overlay.in ?? 0,
    duration,
    volume: volume || 1,
  };
  const rest = { ...project, overlays: project.overlays.filter((other) => other !== overlay) };
  if (magnet) return insertAtCut(rest, clip, time, 'ends');
  return moveClip(withItems(rest, [{ lane: 'video', item: clip }]), id, time);
}
