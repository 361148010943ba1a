import type { Clip } from '../project/clip.ts';
import { layerPlacement } from '../project/clip-rect.ts';
import type { Project } from '../project/document.ts';
import { heardAt, type Media } from '../project/media.ts';
import { sortedClips } from '../project/queries.ts';
import { clipEnd, EPS, MIN_CLIP, overlaps, sourceAt } from '../project/time.ts';
import { withItems } from './place-items.ts';

/** Lays another capture of the same moment over the clip beneath, silent and in step with it. */
export function addPovLayer(project: Project, time: number, mediaId: string, newId: () => string): Project {
  const media = project.media.find(({ id }) => id === mediaId);
  if (media?.kind !== 'video') return project;
  const clip =
    project.video.find((clip) => clip.start <= time + EPS && clipEnd(clip) > time + MIN_CLIP) ??
    sortedClips(project)[0];
  const span = clip
    ? besideClip(project, clip, media, time)
    : { start: Math.max(0, time), in: 0, duration: media.duration };
  const isThere = project.overlays.some((overlay) => overlay.mediaId === mediaId && overlaps(overlay, span));
  if (span.duration < MIN_CLIP || isThere) return project;
  const item = {
    ...span,
    id: newId(),
    mediaId,
    ...layerPlacement(project, mediaId, span.start),
    rotation: 0,
    opacity: 1,
    fromTemplate: null,
    volume: 0,
  };
  return withItems(project, [{ lane: 'overlays', item }]);
}

/** Where the file plays so that both show the same moment at the time. */
function besideClip(project: Project, clip: Clip, media: Media, time: number) {
  const moment = time > clip.start + MIN_CLIP && time < clipEnd(clip) ? time : clip.start;
  const beneath = heardAt(project.media.find(({ id }) => id === clip.mediaId)?.source);
  const above = heardAt(media.source);
  const offset = beneath === undefined || above === undefined ? 0 : (beneath - above) / 1000;
  const point = sourceAt(clip, moment) + offset;

  const start = moment + Math.max(0, -point) / clip.speed;
  const from = Math.max(0, point);
  // The layer itself plays at normal speed, so over a slowed clip its file ends sooner than the clip's would.
  const rest = (media.duration - from) / Math.max(1, clip.speed);
  return { start, in: from, duration: Math.min(clipEnd(clip), start + rest) - start };
}
