import type { CropBox } from '../project/crop.ts';
import type { Project } from '../project/document.ts';
import { stackLayers } from '../project/layer-rows.ts';
import { isMovingPicture } from '../project/media.ts';
import { isVideoLayer } from '../project/overlay.ts';
import { projectLength } from '../project/queries.ts';
import { stretchOf } from '../project/stretches.ts';
import { clipEnd, type Span } from '../project/time.ts';
import { captionMotion, type Motion, textMotion } from './motion.ts';
import { type FrameRun, framesOf } from './output.ts';
import type { PictureRange } from './render-plan.ts';
import type { VideoFile } from './source-facts.ts';
import { cutAfter } from './source-stop.ts';

/** A text, shape or caption drawn for a render, at the output's width. */
export interface DrawnFile {
  /** A PNG file; may be relative to the folder that FFmpeg runs in. */
  path: string;
  /** Its height in percent of the frame's. */
  h: number;
  /** Texts: its width in percent of the frame's, which holds more than the text's box. */
  w?: number;
  /** Captions: how much of that height lies below the last line of text. */
  below?: number;
}

/** Something that lies over the main track for a while. Centre and size are in percent of the frame. */
export interface OverlayItem extends Span {
  path: string;
  x: number;
  y: number;
  w: number;
  h: number;
  rotation: number;
  opacity: number;
  crop?: CropBox;
  /** Video layers: where they start in their file. */
  in?: number;
  /** Video layers and pictures. */
  file?: VideoFile;
  /** … and where they are cut off in it. */
  cut?: number | undefined;
  motion?: Motion | undefined;
  /** Captions grow about the bottom of their last line, which has so much of the picture below it. */
  below?: number;
}

/** In the order in which they are drawn, each over everything before it. */
export function overlayItems(project: Project, drawn: Readonly<Record<string, DrawnFile>>): OverlayItem[] {
  const media = new Map(project.media.map((item) => [item.id, item]));
  const videos = project.overlays.filter(isVideoLayer);
  const layers = stackLayers(project, videos).flatMap((layer) => {
    const file = media.get(layer.mediaId);
    return file?.kind === 'video' ? [{ ...layer, path: file.path, file, cut: cutAfter(layer, videos) }] : [];
  });
  const shapes = project.shapes.flatMap((shape) => {
    const file = drawn[shape.id];
    return file ? [{ ...shape, path: file.path }] : [];
  });
  const pictures = project.overlays.flatMap(({ in: _, ...overlay }) => {
    const file = media.get(overlay.mediaId);
    return file?.kind === 'image' ? [{ ...overlay, path: file.path, file }] : [];
  });
  const texts = project.texts.flatMap((text): OverlayItem[] => {
    const file = drawn[text.id];
    if (!file) return [];
    const { path, h, w = text.w } = file;
    return [{ ...text, path, w, h, motion: textMotion(text) }];
  });
  const length = projectLength(project);
  return [...layers, ...shapes, ...pictures, ...texts, ...captionItems(project, drawn)]
    .filter(({ start }) => start < length)
    .map((item) => (clipEnd(item) > length ? { ...item, duration: length - item.start } : item));
}

function captionItems(project: Project, drawn: Readonly<Record<string, DrawnFile>>): OverlayItem[] {
  const { captionX, captionY } = project.settings;
  return project.captions.flatMap(({ id, start, duration }): OverlayItem[] => {
    const file = drawn[id];
    if (!file) return [];
    const { path, h, below = 0 } = file;
    const place = { x: captionX, y: captionY - h / 2 + below, w: 100, h, rotation: 0, opacity: 1 };
    return [{ start, duration, path, ...place, below, motion: captionMotion(project.settings) }];
  });
}

/** The output frames on which an item lies: like a clip's, so that what starts together shows together. */
export function itemFrames(item: Span, fps: number): FrameRun {
  return framesOf(stretchOf(item), fps);
}

/** Whether the item moves by itself: then it is drawn from its beginning, wherever the range starts. */
export function isMoving(item: Pick<OverlayItem, 'in' | 'file'>): boolean {
  return item.in !== undefined || (item.file !== undefined && isMovingPicture(item.file));
}

export interface ShownItem {
  item: OverlayItem;
  /** The frames drawn, counted from the start of the range. */
  frames: FrameRun;
  /** How many of the item's frames were left out before them. */
  skip: number;
}

/** What lies over a range of frames. */
export function itemsInRange(items: readonly OverlayItem[], range: PictureRange, fps: number): ShownItem[] {
  return items.flatMap((item) => {
    const { first, count } = itemFrames(item, fps);
    if (count === 0 || first + count <= range.first || first >= range.end) return [];
    const skip = isMoving(item) ? 0 : Math.max(0, range.first - first);
    return [{ item, frames: { first: first + skip - range.first, count: count - skip }, skip }];
  });
}
