import type { Clip } from './clip.ts';
import { croppedAspect } from './crop.ts';
import type { Project } from './document.ts';
import { clipAt, sortedClips } from './queries.ts';
import { ASPECT_RATIO } from './settings.ts';

/** A rectangle in the frame: its centre and its size, in percent of the frame. */
export interface Rect {
  x: number;
  y: number;
  w: number;
  h: number;
}

type Framed = Pick<Clip, 'mediaId' | 'zoom' | 'x' | 'y' | 'crop'>;

/** Where a main-track clip's picture stands: fitted into the frame, then scaled by the clip's zoom. */
export function clipRect(project: Project, clip: Framed): Rect {
  const frame = ASPECT_RATIO[project.settings.aspect];
  const media = project.media.find(({ id }) => id === clip.mediaId);
  const source = media?.width && media.height ? croppedAspect(media.width / media.height, clip.crop) : frame;
  const fitted = source >= frame ? { w: 100, h: (100 * frame) / source } : { w: (100 * source) / frame, h: 100 };
  return { x: clip.x, y: clip.y, w: fitted.w * clip.zoom, h: fitted.h * clip.zoom };
}

/** Where a new video layer covers the clip beneath it: as that clip would show the layer's file. */
export function layerPlacement(project: Project, mediaId: string, time: number): Rect {
  const { x, y, zoom } = clipAt(project, time) ?? sortedClips(project)[0] ?? { x: 50, y: 50, zoom: 1 };
  return clipRect(project, { mediaId, x, y, zoom });
}
