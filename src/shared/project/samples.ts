import type { Clip } from './clip.ts';
import type { Project } from './document.ts';
import { emptyProject } from './empty-project.ts';
import type { FacecamBlock } from './facecam.ts';
import { AUDIO_DEFAULTS, CLIP_DEFAULTS, SHAPE_DEFAULTS, TEXT_DEFAULTS } from './item-defaults.ts';
import type { Media } from './media.ts';
import type { Overlay } from './overlay.ts';
import type { Shape } from './shape.ts';
import type { AudioItem } from './sound.ts';
import type { TextItem } from './text-item.ts';

/** Records for tests, which name only the fields that they are about. */

export function sampleProject(given: Partial<Project> = {}): Project {
  return { ...emptyProject('project', 'Sample'), media: [sampleMedia()], ...given };
}

export function sampleMedia(given: Partial<Media> = {}): Media {
  return {
    id: 'media',
    path: '/videos/stream.mp4',
    name: 'stream.mp4',
    kind: 'video',
    duration: 600,
    width: 1920,
    height: 1080,
    hasAudio: true,
    ...given,
  };
}

export function sampleClip(given: Partial<Clip> = {}): Clip {
  return { id: 'clip', mediaId: 'media', start: 0, duration: 10, ...CLIP_DEFAULTS, ...given };
}

export function sampleOverlay(given: Partial<Overlay> = {}): Overlay {
  return {
    id: 'overlay',
    mediaId: 'media',
    start: 0,
    duration: 5,
    x: 50,
    y: 50,
    w: 40,
    h: 20,
    rotation: 0,
    opacity: 1,
    fromTemplate: null,
    ...given,
  };
}

export function sampleShape(given: Partial<Shape> = {}): Shape {
  return { id: 'shape', start: 0, duration: 5, w: 40, h: 20, ...SHAPE_DEFAULTS, ...given };
}

export function sampleText(given: Partial<TextItem> = {}): TextItem {
  return { id: 'text', start: 0, duration: 5, ...TEXT_DEFAULTS, text: 'Words', ...given };
}

export function sampleAudio(given: Partial<AudioItem> = {}): AudioItem {
  return { id: 'audio', mediaId: 'media', start: 0, in: 0, duration: 5, ...AUDIO_DEFAULTS, ...given };
}

export function sampleFacecam(given: Partial<FacecamBlock> = {}): FacecamBlock {
  return {
    id: 'facecam',
    start: 0,
    duration: 10,
    cams: [{ box: [0.7, 0.05, 0.95, 0.4], kind: 'boxed' }],
    found: [],
    layout: 'split',
    band: 35,
    suggested: false,
    ...given,
  };
}
