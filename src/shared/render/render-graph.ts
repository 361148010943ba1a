import type { Project } from '../project/document.ts';
import { edgeWindows } from '../project/transition-windows.ts';
import { buildPicture, type PictureOptions } from './picture-graph.ts';
import { type Graph, inputArgs, type PictureRange, planRender } from './render-plan.ts';
import { edgeSoundFilters, type LoudnessLevel } from './sound-filters.ts';
import { finishedSoundFilter, mixSound } from './sound-graph.ts';

export interface RenderOptions extends PictureOptions {
  /** Absent or null when the sound keeps its loudness. */
  loudness?: LoudnessLevel | null;
}

/** What a graph makes of an edit: any of its frames, and its sound. */
interface RenderPart {
  picture?: PictureRange;
  sound?: boolean;
  /** Ends the sound differently, from [amix] on; without a statement there is no graph. */
  finish?: (isHeard: boolean) => string | undefined;
}

interface RenderGraph {
  /** FFmpeg's arguments for the files that the graph reads. */
  inputs: string[];
  /** Filter statements; the picture ends on [vout], the sound on [aout]. */
  filters: string[];
}

/** Nothing comes of an empty edit. */
export function buildRender(project: Project, options: RenderOptions, part: RenderPart): RenderGraph | undefined {
  const plan = planRender(project, part.picture?.splits);
  if (plan.segments.length === 0) return undefined;
  const graph: Graph = { inputs: [], clocks: [], filters: [], sources: options.sources };
  if (part.picture) buildPicture(graph, plan, options, part.picture);
  if (part.sound) {
    const isHeard = mixSound(graph, project);
    const fades = edgeSoundFilters(edgeWindows(project));
    const last = part.finish ? part.finish(isHeard) : finishedSoundFilter(project, isHeard, options.loudness, fades);
    if (!last) return undefined;
    graph.filters.push(last);
  }
  return { inputs: inputArgs(graph), filters: graph.filters };
}
