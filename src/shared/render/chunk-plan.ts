import type { Project } from '../project/document.ts';
import { isMovingPicture } from '../project/media.ts';
import { projectLength } from '../project/queries.ts';
import type { TransitionLook } from '../project/transition.ts';
import { edgeWindows } from '../project/transition-windows.ts';
import { type FrameRun, frameFrom, framesOf, outputFps } from './output.ts';
import { type DrawnFile, isMoving, itemFrames, overlayItems } from './overlay-items.ts';
import type { FrameRange } from './render-args.ts';
import { planRender } from './render-plan.ts';

/** What the parts of an edit ask of the machine, roughly; a chunk may hold as much as the budget. */
const CHUNK_COSTS = { clip: 50, gap: 5, lightTransition: 100, heavyTransition: 300, picture: 30, layer: 60 } as const;
const CHUNK_BUDGET = 1000;
const HEAVY_LOOKS: readonly TransitionLook[] = ['zoom', 'blur', 'shake', 'swipe', 'glitch'];

interface Cost extends FrameRange {
  cost: number;
  /** No chunk may begin inside it. */
  whole: boolean;
  /** It lies over the main track and moves by itself. */
  layer: boolean;
}

type Drawn = Readonly<Record<string, DrawnFile>>;

function renderCosts(project: Project, drawn: Drawn): Cost[] {
  const plan = planRender(project);
  const { fps } = plan.frame;
  const item = ({ first, count }: FrameRun, cost: number, whole = false, layer = false): Cost => {
    return { first, end: first + count, cost, whole, layer };
  };
  const pieces = plan.segments.map(({ segment, frames }) => {
    if (segment.kind === 'gap') return item(frames, CHUNK_COSTS.gap);
    return item(frames, CHUNK_COSTS.clip, isMovingPicture(segment.media));
  });
  const windows = [...plan.windows.map(({ window }) => window), ...edgeWindows(project)];
  const transitions = windows.map((window) => {
    const isHeavy = HEAVY_LOOKS.includes(window.transition.look);
    const cost = isHeavy ? CHUNK_COSTS.heavyTransition : CHUNK_COSTS.lightTransition;
    return item(framesOf(window, fps), cost, true);
  });
  const overlays = overlayItems(project, drawn).map((overlay) => {
    const cost = overlay.in === undefined ? CHUNK_COSTS.picture : CHUNK_COSTS.layer;
    return item(itemFrames(overlay, fps), cost, isMoving(overlay), isMoving(overlay));
  });
  return [...pieces, ...transitions, ...overlays].filter(({ first, end }) => end > first);
}

function frameCount(project: Project): number {
  return frameFrom(projectLength(project), outputFps(project));
}

/** Cuts a render that asks too much at once into ranges of frames. Most renders go in one piece and have no plan. */
export function planChunks(project: Project, drawn: Drawn = {}, budget = CHUNK_BUDGET): FrameRange[] | undefined {
  const total = frameCount(project);
  const items = renderCosts(project, drawn).filter(({ first }) => first < total);
  const costOf = (from: number, to: number) =>
    items.reduce((sum, { first, end, cost }) => (first < to && end > from ? sum + cost : sum), 0);
  if (total <= 1 || costOf(0, total) <= budget) return undefined;

  const edges = new Set([...items.flatMap(({ first, end }) => [first, end]), total]);
  const borders = [...edges]
    .filter((frame) => frame > 0 && frame <= total)
    .filter((frame) => items.every(({ first, end, whole }) => !whole || frame <= first || frame >= end))
    .sort((one, other) => one - other);
  const chunks: FrameRange[] = [];
  for (let first = 0; first < total; first = chunks.at(-1)?.end ?? total) {
    const ahead = borders.filter((border) => border > first);
    const end = ahead.findLast((border) => costOf(first, border) <= budget) ?? ahead[0] ?? total;
    chunks.push({ first, end });
  }
  return chunks.length > 1 ? chunks : undefined;
}

/** The frame that shows at a time. */
export function frameAt(project: Project, seconds: number): number {
  const frame = Math.floor(seconds * outputFps(project) + 0.0000001);
  return Math.max(0, Math.min(frame, frameCount(project) - 1));
}

/** The fewest frames that have to be drawn to get one of them. */
export function stillRange(project: Project, frame: number): FrameRange {
  const items = renderCosts(project, {}).filter(({ whole }) => whole);
  const range = { first: frame, end: frame + 1 };
  const reaches = ({ first, end }: FrameRange) =>
    first < range.end && end > range.first && (first < range.first || end > range.end);
  const solid = items.filter(({ layer }) => !layer);
  for (let item = solid.find(reaches); item; item = solid.find(reaches)) {
    range.first = Math.min(range.first, item.first);
    range.end = Math.max(range.end, item.end);
  }
  // What moves over the frame is right from the range's second frame on.
  if (items.some(({ first, end, layer }) => layer && first < frame && frame < end)) {
    range.first = Math.min(range.first, frame - 1);
  }
  return range;
}
