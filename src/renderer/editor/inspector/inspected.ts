import { overlayPlacement } from '../../../shared/edits/add-items.ts';
import { centreReach } from '../../../shared/edits/centre-reach.ts';
import { selectedTransition, transitionAt } from '../../../shared/edits/transition-edits.ts';
import { longestTransition, type TransitionPlace } from '../../../shared/edits/transition-room.ts';
import type { Caption } from '../../../shared/project/caption.ts';
import type { Clip } from '../../../shared/project/clip.ts';
import { layerPlacement, type Rect } from '../../../shared/project/clip-rect.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { FacecamBlock } from '../../../shared/project/facecam.ts';
import type { Media } from '../../../shared/project/media.ts';
import { isVideoLayer, type Overlay } from '../../../shared/project/overlay.ts';
import { clipAt, findItem } from '../../../shared/project/queries.ts';
import type { Shape } from '../../../shared/project/shape.ts';
import type { AudioItem } from '../../../shared/project/sound.ts';
import type { TextItem } from '../../../shared/project/text-item.ts';
import { clipEnd, sourceAt } from '../../../shared/project/time.ts';
import type { Transition } from '../../../shared/project/transition.ts';
import { joins } from '../../../shared/project/transition-windows.ts';
import { framingZooms } from '../geometry/picture-space.ts';

/** What the inspector shows: the item that was selected last, with what its panel needs to know about it. */
export type Inspected =
  | {
      kind: 'transition';
      place: TransitionPlace;
      transition: Transition;
      /** The most seconds that the place has room for. */
      longest: number;
      /** There are other joins that could have the same. */
      canApplyToAll: boolean;
    }
  | {
      kind: 'clip';
      clip: Clip;
      media: Media;
      /** The file's second at the playhead, or of the clip's first frame; null while it plays. */
      sourceTime: number | null;
      /** The zooms at which its picture just fits, and at which it just fills. */
      framing: { fit: number; fill: number };
      reach: ReturnType<typeof centreReach>;
    }
  | {
      kind: 'overlay';
      overlay: Overlay;
      media: Media;
      /** Where a new layer of this file would stand. */
      home: Rect;
    }
  | { kind: 'caption'; caption: Caption }
  | { kind: 'text'; text: TextItem }
  | { kind: 'shape'; shape: Shape }
  | { kind: 'audio'; audio: AudioItem; media: Media; lane: 'music' | 'sfx' }
  | {
      kind: 'facecam';
      facecam: FacecamBlock;
      /** The video under the block's middle. */
      media: Media | null;
      sourceTime: number;
      sourceRange: [from: number, to: number];
    };

/** The playhead is where a clip is looked at; null while it plays. */
export function inspected(project: Project, id: string | undefined, playhead: number | null): Inspected | null {
  if (id === undefined) return null;
  const place = selectedTransition(id);
  if (place) return inspectedTransition(project, place);
  const found = findItem(project, id);
  if (!found) return null;
  const media = 'mediaId' in found.item ? mediaOf(project, found.item.mediaId) : null;
  switch (found.lane) {
    case 'video':
      return media && inspectedClip(project, found.item, media, playhead);
    case 'overlays':
      return media && { kind: 'overlay', overlay: found.item, media, home: homeOf(project, found.item, media) };
    case 'captions':
      return { kind: 'caption', caption: found.item };
    case 'texts':
      return { kind: 'text', text: found.item };
    case 'shapes':
      return { kind: 'shape', shape: found.item };
    case 'music':
    case 'sfx':
      return media && { kind: 'audio', audio: found.item, media, lane: found.lane };
    case 'facecams':
      return inspectedFacecam(project, found.item);
  }
}

const mediaOf = (project: Project, id: string): Media | null => project.media.find((media) => media.id === id) ?? null;

function inspectedTransition(project: Project, place: TransitionPlace): Inspected | null {
  const transition = transitionAt(project, place);
  if (!transition) return null;
  const canApplyToAll = place.kind === 'join' && joins(project).length > 1;
  return { kind: 'transition', place, transition, longest: longestTransition(project, place), canApplyToAll };
}

function inspectedClip(project: Project, clip: Clip, media: Media, playhead: number | null): Inspected {
  const isInside = playhead !== null && clip.start <= playhead && playhead < clipEnd(clip);
  const time = isInside ? playhead : clip.start;
  const sourceTime = playhead === null ? null : sourceAt(clip, time);
  return {
    kind: 'clip',
    clip,
    media,
    sourceTime,
    framing: framingZooms(project, clip, time),
    reach: centreReach(project, clip),
  };
}

function homeOf(project: Project, overlay: Overlay, media: Media): Rect {
  return isVideoLayer(overlay)
    ? layerPlacement(project, overlay.mediaId, overlay.start)
    : overlayPlacement(project, media);
}

function inspectedFacecam(project: Project, facecam: FacecamBlock): Inspected {
  const middle = facecam.start + facecam.duration / 2;
  const clip = clipAt(project, middle);
  if (!clip) return { kind: 'facecam', facecam, media: null, sourceTime: 0, sourceRange: [0, 0] };
  const media = mediaOf(project, clip.mediaId);
  const from = sourceAt(clip, Math.max(facecam.start, clip.start));
  const to = sourceAt(clip, Math.min(clipEnd(facecam), clipEnd(clip)));
  return {
    kind: 'facecam',
    facecam,
    media: media?.kind === 'video' ? media : null,
    sourceTime: sourceAt(clip, middle),
    sourceRange: [from, to],
  };
}
