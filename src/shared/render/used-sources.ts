import type { Project } from '../project/document.ts';
import type { Media } from '../project/media.ts';
import { isVideoLayer } from '../project/overlay.ts';
import { sourceEnd } from '../project/time.ts';
import { audioLayers } from './sound-layers.ts';

export interface UsedSource {
  readonly media: Media;
  /** The latest moment of the file that a render reads, in seconds; 0 for a picture. */
  readonly until: number;
}

/** The files that a render reads. */
export function usedSources(project: Project): UsedSource[] {
  const until = new Map<string, number>();
  const use = (mediaId: string, time: number) => until.set(mediaId, Math.max(time, until.get(mediaId) ?? 0));
  for (const clip of project.video) use(clip.mediaId, sourceEnd(clip));
  for (const layer of project.overlays) use(layer.mediaId, isVideoLayer(layer) ? layer.in + layer.duration : 0);
  for (const { item } of audioLayers(project)) use(item.mediaId, item.in + item.duration);
  return project.media.flatMap((media) => {
    const time = until.get(media.id);
    return time === undefined ? [] : [{ media, until: media.kind === 'image' ? 0 : time }];
  });
}
