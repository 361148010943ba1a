import type { OVERLAY_PARTS } from '../../../shared/settings/overlay-look.ts';
import { PHONES, type PhoneModel } from '../geometry/phones.ts';
import type { OverlayScene } from '../scene/scene.ts';
import type { OverlayTextStyle } from './text-style.ts';

/** The sound line, which runs through its window while the video plays. In points. */
export interface SoundRun {
  text: string;
  x: number;
  baseline: number;
  width: number;
  style: OverlayTextStyle;
}

/** The track on which the video's progress is shown. In points. */
export interface ProgressRun {
  x: number;
  y: number;
  w: number;
  h: number;
  /** Its diameter; 0 for none. */
  knob: number;
}

/** What is shown by layers of its own, since it moves while the drawing stands. */
export interface MovingParts {
  sound?: SoundRun;
  progress?: ProgressRun;
}

export interface Pictures {
  /** Of whoever posted the video. */
  picture?: CanvasImageSource | undefined;
  soundPicture?: CanvasImageSource | undefined;
}

export type Context = CanvasRenderingContext2D;

/** All that a painter needs for one drawing. */
export interface OverlayPaint extends Omit<OverlayScene, 'app'>, Pictures {
  /** One unit is one point of the phone. */
  ctx: Context;
  d: PhoneModel;
  /** Painters fill it in. */
  moving: MovingParts;
}

export function paintFor(ctx: Context, { app: _, ...scene }: OverlayScene, pictures: Pictures = {}): OverlayPaint {
  return { ...scene, ...pictures, ctx, d: PHONES[scene.look.phone], moving: {} };
}

type Parts = typeof OVERLAY_PARTS;

export const on = <App extends keyof Parts>({ look }: OverlayPaint, app: App, part: keyof Parts[App]) =>
  (look.parts[app] as Record<keyof Parts[App], boolean>)[part];

/** The shortest video, in whole seconds, under which each app draws its progress. */
const BAR_FROM = { tiktok: 30, shorts: 0, reels: 15 };

export const progressBar = (p: OverlayPaint, app: keyof Parts) =>
  p.look.parts[app].progress && Math.floor(p.seconds) >= BAR_FROM[app];

/** The post's own sound is shown by whoever posted it. */
export const soundCover = ({ post, picture, soundPicture }: OverlayPaint) => (post.song && soundPicture) || picture;
