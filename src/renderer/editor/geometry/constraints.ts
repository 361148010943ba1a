import type { Project } from '../../../shared/project/document.ts';
import { keptList, patched } from '../../../shared/project/kept.ts';
import { ASPECT_RATIO, type ProjectSettings } from '../../../shared/project/settings.ts';
import type { TextItem } from '../../../shared/project/text-item.ts';
import { type CaptionExtent, graphicMetrics } from '../../text/graphic-metrics.ts';
import { type HalfExtents, halfExtents } from './box-bounds.ts';

/** Where graphics may be: inside the video, or anywhere that still touches it, where the video cuts them off. */
export type Bounds = 'video' | 'touching-video';

interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
  rotation: number;
}

/** Keeps a centre; a box that is larger than its room covers the whole room. */
function held(value: number, half: number, bounds: Bounds): number {
  const room = bounds === 'touching-video' ? 2 * half : 0;
  const [one, other] = [half - room, 100 + room - half];
  return Math.min(Math.max(value, Math.min(one, other)), Math.max(one, other));
}

/** Keeps a box by its upright bounds. */
export function constrainBox<Item extends Box>(item: Item, bounds: Bounds, frameRatio: number): Item {
  const { hw, hh } = halfExtents(item, frameRatio);
  return patched<Box>(item, { x: held(item.x, hw, bounds), y: held(item.y, hh, bounds) }) as Item;
}

/** Pulls back the graphics that a change moved or made larger, and the captions; in a frame of another shape, all. */
export function constrainGraphics(
  next: Project,
  before: Project,
  bounds: Bounds,
  metrics = graphicMetrics(next, before),
): Project {
  const reshaped = next.settings.aspect !== before.settings.aspect;
  const frameRatio = ASPECT_RATIO[next.settings.aspect];
  const constrained = <Item extends { id: string }>(
    items: Item[],
    earlier: Item[],
    fields: readonly (keyof Item)[],
    constrain: (item: Item) => Item,
  ): Item[] => {
    if (items === earlier && !reshaped) return items;
    const known = new Map(earlier.map((item) => [item.id, item]));
    const isPlaced = (item: Item) => !reshaped && fields.every((field) => known.get(item.id)?.[field] === item[field]);
    return keptList(
      items,
      items.map((item) => (isPlaced(item) ? item : constrain(item))),
    );
  };
  const constrainText = (text: TextItem) => {
    const { x, y } = constrainBox({ ...text, h: metrics.textHeight(text) }, bounds, frameRatio);
    return patched(text, { x, y });
  };
  const isCaptionMoved = (['captionX', 'captionY'] as const).some((key) => next.settings[key] !== before.settings[key]);
  const movesCaptions = next.captions.length > 0 && (metrics.captionGeometryChanged || reshaped || isCaptionMoved);
  return patched(next, {
    shapes: constrained(next.shapes, before.shapes, PLACE, (shape) => constrainBox(shape, bounds, frameRatio)),
    overlays: constrained(next.overlays, before.overlays, PLACE, (item) => constrainBox(item, bounds, frameRatio)),
    texts: constrained(next.texts, before.texts, TEXT_GEOMETRY, constrainText),
    settings: movesCaptions ? constrainCaptions(next.settings, bounds, metrics.captionExtent()) : next.settings,
  });
}

const PLACE = ['x', 'y', 'w', 'h', 'rotation'] as const;
/** What a text's height follows from, and its place. */
const TEXT_GEOMETRY = [
  ...(['x', 'y', 'w', 'rotation', 'text', 'caps', 'font', 'size', 'weight', 'lineHeight', 'letterSpacing'] as const),
  ...(['maxLines', 'minSize', 'background', 'backgroundPaddingX', 'backgroundPaddingY'] as const),
  ...(['shadow', 'shadowBlur', 'shadowDistance'] as const),
];

function constrainCaptions(settings: ProjectSettings, bounds: Bounds, extent: CaptionExtent): ProjectSettings {
  const { halfWidth, above, below } = extent;
  // They are placed by the bottom of their last line, and held by their middle.
  const middle = settings.captionY - (above - below) / 2;
  return patched(settings, {
    captionX: held(settings.captionX, halfWidth, bounds),
    captionY: settings.captionY + (held(middle, (above + below) / 2, bounds) - middle),
  });
}

/** How far boxes reach past the frame, as shares of its width and height. */
export function graphicsReach(boxes: readonly Box[], frameRatio: number): { x: number; y: number } {
  const beyond = (centre: number, half: number) => Math.max(half - centre, centre + half - 100);
  const reach = (of: (box: Box, extents: HalfExtents) => number) =>
    boxes.reduce((most, box) => Math.max(most, of(box, halfExtents(box, frameRatio))), 0) / 100;
  return { x: reach(({ x }, { hw }) => beyond(x, hw)), y: reach(({ y }, { hh }) => beyond(y, hh)) };
}
