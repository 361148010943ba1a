import { clamp } from '../clamp.ts';
import { type Clip, ZOOM_MAX, ZOOM_MIN } from '../project/clip.ts';
import type { CropBox } from '../project/crop.ts';
import type { Project } from '../project/document.ts';
import { isVideoLayer, type Overlay } from '../project/overlay.ts';
import type { Shape } from '../project/shape.ts';
import type { AudioItem } from '../project/sound.ts';
import { withinReach } from './centre-reach.ts';
import { withCrop } from './crop-item.ts';

/** A patch that names the crop sets it, or takes it off when it names none. */
export type ClipPatch = Partial<Omit<Clip, 'crop'>> & { crop?: CropBox | undefined };

const FRAMING = ['zoom', 'x', 'y', 'crop'] as const;

export function updateClip(project: Project, id: string, patch: ClipPatch): Project {
  const { crop, ...fields } = patch;
  const video = project.video.map((clip) => {
    if (clip.id !== id) return clip;
    const next = { ...clip, ...fields };
    // Framing that covers the frame can zoom past the limit; such a clip may stay there.
    if (fields.zoom !== undefined) next.zoom = clamp(fields.zoom, ZOOM_MIN, Math.max(ZOOM_MAX, clip.zoom));
    const cropped = 'crop' in patch ? withCrop(next, crop) : next;
    return FRAMING.some((field) => field in patch) ? withinReach(project, cropped) : cropped;
  });
  return { ...project, video };
}

export function updateOverlay(project: Project, id: string, patch: Partial<Overlay>): Project {
  const { volume, ...fields } = patch;
  const overlays = project.overlays.map((overlay) => {
    if (overlay.id !== id) return overlay;
    const next = { ...overlay, ...fields };
    if (volume !== undefined && isVideoLayer(overlay)) next.volume = clamp(volume, 0, 2);
    return next;
  });
  return { ...project, overlays };
}

export function updateShape(project: Project, id: string, patch: Partial<Shape>): Project {
  const shapes = project.shapes.map((shape) => {
    if (shape.id !== id) return shape;
    const next = { ...shape, ...patch };
    return {
      ...next,
      w: Math.max(1, next.w),
      h: Math.max(1, next.h),
      opacity: clamp(next.opacity, 0, 1),
      radius: clamp(next.radius, 0, 100),
    };
  });
  return { ...project, shapes };
}

/** Changes a piece of music or a sound effect. */
export function updateAudio(project: Project, id: string, patch: Partial<AudioItem>): Project {
  const change = (item: AudioItem) => (item.id === id ? { ...item, ...patch } : item);
  return { ...project, music: project.music.map(change), sfx: project.sfx.map(change) };
}
