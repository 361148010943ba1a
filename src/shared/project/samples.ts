import type { Clip } from './clip.ts';
import type { Project } from './document.ts';
import { emptyProject } from './empty-project.ts';
import type { FacecamBlock } from './facecam.ts';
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
  return {
    id: 'clip',
    mediaId: 'media',
    start: 0,
    in: 0,
    duration: 10,
    volume: 1,
    zoom: 1,
    x: 50,
    y: 50,
    speed: 1,
    keepPitch: true,
    ...given,
  };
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
  return {
    id: 'shape',
    start: 0,
    duration: 5,
    x: 50,
    y: 50,
    w: 40,
    h: 20,
    rotation: 0,
    color: '#ffffff',
    opacity: 1,
    radius: 0,
    fade: 'none',
    fromTemplate: null,
    ...given,
  };
}

export function sampleText(given: Partial<TextItem> = {}): TextItem {
  return {
    id: 'text',
    start: 0,
    duration: 5,
    track: 0,
    followClipId: null,
    text: 'Words',
    x: 50,
    y: 50,
    w: 80,
    rotation: 0,
    opacity: 1,
    size: 32,
    color: '#ffffff',
    weight: 800,
    align: 'center',
    stroke: false,
    strokeColor: '#000000',
    strokeWidth: 0,
    background: false,
    backgroundColor: '#000000',
    backgroundOpacity: 1,
    backgroundPaddingX: 9,
    backgroundPaddingY: 5,
    backgroundRadius: 5,
    backgroundJoined: false,
    shadow: false,
    shadowColor: '#000000',
    shadowOpacity: 0.6,
    shadowBlur: 11,
    shadowDistance: 2,
    shadowAngle: 90,
    letterSpacing: 0,
    lineHeight: 1.05,
    glow: false,
    pop: false,
    maxLines: 3,
    minSize: 18,
    font: 'Inter',
    caps: false,
    fromTemplate: null,
    fillsWithNote: false,
    keepsOwnWords: false,
    ...given,
  };
}

export function sampleAudio(given: Partial<AudioItem> = {}): AudioItem {
  return {
    id: 'audio',
    mediaId: 'media',
    start: 0,
    in: 0,
    duration: 5,
    volume: 1,
    gainDb: 0,
    pan: 0,
    muted: false,
    fadeIn: 0,
    fadeOut: 0,
    duck: false,
    ...given,
  };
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
