import { projectLength } from '../project/queries.ts';
import type { TransitionPose } from '../project/transition-pose.ts';
import { type EdgeWindow, edgeWindows } from '../project/transition-windows.ts';
import { renumbered } from './filter-texts.ts';
import { type FrameRun, frameFrom, framesOf } from './output.ts';
import { type Graph, isDrawn, type PictureRange, type RenderPlan } from './render-plan.ts';
import { type Sides, transitionGraph, windowPoses } from './transition-graph.ts';

/** The opening and the ending, as far as they have frames in the range. */
export function edgesInRange({ project, frame }: RenderPlan, range: PictureRange): EdgeWindow[] {
  return edgeWindows(project).filter((window) => {
    const frames = framesOf(window, frame.fps);
    return frames.count > 0 && isDrawn(frames, range);
  });
}

interface Stretch extends FrameRun {
  /** How the transition stands in each frame, where there is one. */
  poses?: TransitionPose[];
  kind?: EdgeWindow['kind'];
}

function stretches(plan: RenderPlan, range: PictureRange, edges: readonly EdgeWindow[]): Stretch[] {
  const { fps } = plan.frame;
  const end = Math.min(range.end, Math.max(1, frameFrom(projectLength(plan.project), fps)));
  const found: Stretch[] = [];
  let next = range.first;
  for (const window of edges) {
    const frames = framesOf(window, fps);
    // In a very short edit the two may share a frame, which the opening keeps.
    const first = Math.max(next, frames.first);
    const poses = windowPoses(window, fps).slice(first - frames.first, end - frames.first);
    found.push({ first: next, count: first - next }, { first, count: poses.length, poses, kind: window.kind });
    next = first + poses.length;
  }
  return [...found, { first: next, count: end - next }].filter(({ count }) => count > 0);
}

/** Takes the finished picture, texts and captions included, out of black and back into it. */
export function drawEdges(
  graph: Graph,
  plan: RenderPlan,
  range: PictureRange,
  edges: readonly EdgeWindow[],
  from: string,
  to: string,
): void {
  const { fps } = plan.frame;
  const parts = stretches(plan, range, edges);
  const copies = parts.map((_, index) => `[ve${index}]`);
  graph.filters.push(`${from}split=${parts.length}${copies.join('')}`);
  for (const [index, { first, count, poses, kind }] of parts.entries()) {
    const start = first - range.first;
    const cut = `${copies[index]}trim=start_frame=${start}:end_frame=${start + count},${renumbered(fps)}`;
    if (!poses) {
      graph.filters.push(`${cut}[vp${index}]`);
      continue;
    }
    const label = `[vs${index}]`;
    const sides: Sides = kind === 'opening' ? { b: label } : { a: label };
    graph.filters.push(`${cut},format=yuva420p${label}`, ...transitionGraph(`vp${index}`, sides, poses, plan.frame));
  }
  const joined = parts.map((_, index) => `[vp${index}]`).join('');
  graph.filters.push(`${joined}concat=n=${parts.length}:v=1:a=0,${renumbered(fps)}${to}`);
}
