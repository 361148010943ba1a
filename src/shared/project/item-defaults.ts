import type { Clip } from './clip.ts';
import { ASPECT_RATIO, type Aspect } from './settings.ts';
import type { Shape } from './shape.ts';
import type { AudioItem } from './sound.ts';
import type { TextItem } from './text-item.ts';

/** What a new item is like but for its place in time and what it shows. */

type Plain<Item> = Omit<Item, 'id' | 'mediaId' | 'start' | 'duration'>;

export const CLIP_DEFAULTS: Plain<Clip> = { in: 0, volume: 1, zoom: 1, x: 50, y: 50, speed: 1, keepPitch: true };

export const AUDIO_DEFAULTS: Omit<Plain<AudioItem>, 'in'> = {
  volume: 1,
  gainDb: 0,
  pan: 0,
  muted: false,
  fadeIn: 0,
  fadeOut: 0,
  duck: false,
};

export const TEXT_DEFAULTS: Plain<TextItem> = {
  track: 0,
  followClipId: null,
  text: '',
  x: 50,
  y: 35,
  w: 70,
  rotation: 0,
  opacity: 1,
  size: 36,
  color: '#ffffff',
  weight: 800,
  align: 'center',
  stroke: true,
  strokeColor: '#000000',
  strokeWidth: 2,
  background: false,
  backgroundColor: '#000000',
  backgroundOpacity: 0.7,
  backgroundPaddingX: 9,
  backgroundPaddingY: 5,
  backgroundRadius: 5,
  backgroundJoined: false,
  shadow: true,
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
};

export const SHAPE_DEFAULTS: Omit<Plain<Shape>, 'w' | 'h'> = {
  x: 50,
  y: 50,
  rotation: 0,
  color: '#000000',
  opacity: 1,
  radius: 0,
  fade: 'none',
  fromTemplate: null,
};

/** A square, 40 % of the frame's width. */
export function shapeSize(aspect: Aspect): Pick<Shape, 'w' | 'h'> {
  return { w: 40, h: 40 * ASPECT_RATIO[aspect] };
}
