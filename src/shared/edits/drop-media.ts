import { addMedia } from '../project/add-media.ts';
import type { Lane, Project } from '../project/document.ts';
import type { Media, MediaKind } from '../project/media.ts';
import { findItem } from '../project/queries.ts';
import { clipEnd } from '../project/time.ts';
import { addAudio, addOverlay } from './add-items.ts';
import { appendClip } from './append-clip.ts';
import { insertAtCut } from './arrange.ts';
import { moveClip } from './move-items.ts';

/** Where a file lands that is dropped on a lane. */
export function droppedOn(kind: MediaKind, lane: Lane): 'overlays' | 'audio' | 'video' {
  if (kind === 'image') return lane === 'overlays' ? 'overlays' : 'video';
  return kind === 'audio' || lane === 'music' || lane === 'sfx' ? 'audio' : 'video';
}

/**
 * Puts a file of the project on the timeline. With the magnet on, a video goes in at the nearest cut, and so
 * does a picture that was dropped together with videos.
 */
export function dropMedia(
  project: Project,
  mediaId: string,
  time: number,
  lane: Lane,
  newId: () => string,
  magnet: boolean,
  withVideos = false,
): Project {
  const media = project.media.find(({ id }) => id === mediaId);
  if (!media) return project;
  const place = droppedOn(media.kind, lane);
  if (place === 'overlays') return addOverlay(project, mediaId, time, newId);
  if (place === 'audio') {
    return addAudio(project, mediaId, time, newId, lane === 'music' || lane === 'sfx' ? lane : undefined);
  }
  const appended = appendClip(project, mediaId, newId);
  const clip = appended.video.at(-1);
  if (appended === project || !clip) return project;
  if (magnet && (media.kind === 'video' || withVideos)) return insertAtCut(project, clip, time, 'edges');
  return moveClip(appended, clip.id, time);
}

/** Adds dropped files to the project and lays them one after another, each under the id given for it. */
export function dropFiles(
  project: Project,
  files: readonly Media[],
  time: number,
  lane: Lane,
  ids: readonly string[],
  magnet: boolean,
): Project {
  const withVideos = files.some(({ kind }) => kind === 'video' && droppedOn(kind, lane) === 'video');
  let next = addMedia(project, files);
  let at = time;
  for (const [index, { path }] of files.entries()) {
    const id = ids[index];
    const media = next.media.find((media) => media.path === path);
    if (id === undefined || !media) continue;
    next = dropMedia(next, media.id, at, lane, () => id, magnet, withVideos);
    const placed = findItem(next, id);
    if (placed) at = clipEnd(placed.item);
  }
  return next;
}
