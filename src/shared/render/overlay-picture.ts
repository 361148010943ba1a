import { AS_IT_IS, framesFrom0, keepLast, TO_BT709 } from './filter-texts.ts';
import { croppedInput, type Size } from './framing.ts';
import { decimal } from './numbers.ts';
import type { Frame } from './output.ts';
import { itemFrames, type OverlayItem, type ShownItem } from './overlay-items.ts';
import { pictureInput } from './picture-input.ts';
import { addInput, type Graph } from './render-plan.ts';
import { sourceStop } from './source-stop.ts';
import { videoInput } from './video-input.ts';

/** Lays an item over the picture so far. */
export function drawOverlay(graph: Graph, frame: Frame, shown: ShownItem, from: string, to: string): void {
  const { item, frames, skip } = shown;
  const isLayer = item.in !== undefined;
  const size = {
    width: Math.max(1, Math.round((frame.width * item.w) / 100)),
    height: Math.max(1, Math.round((frame.height * item.h) / 100)),
  };
  const filters = [`scale=${size.width}:${size.height}${isLayer ? '' : `:${TO_BT709}`}`, 'format=yuva420p', AS_IT_IS];
  if (item.rotation % 360 !== 0) {
    const angle = decimal((item.rotation * Math.PI) / 180, 3);
    filters.push(`rotate=${angle}:c=black@0:ow=rotw(${angle}):oh=roth(${angle})`);
  }
  if (item.opacity < 1) filters.push(`lutyuv=y=val:u=val:v=val:a=val*${decimal(item.opacity, 3)}`);
  // A still is prepared once and then repeated.
  if (!isLayer) filters.push(keepLast(frames.count));
  filters.push(`trim=end_frame=${frames.count}`);
  if (item.motion) filters.push(`setpts=PTS+${skip}`, item.motion.filter);
  // What a moving item shows ahead of the range piles up on the first frame.
  filters.push(frames.first < 0 ? `setpts=max(0\\,N${frames.first})` : `setpts=N+${frames.first}`);

  const source = itemInput(graph, item, frame.fps, frames.count);
  const drawn = `[o${graph.inputs.length}]`;
  const options = `${place(item, size, frame)}:eof_action=pass:format=yuv420:alpha=straight`;
  graph.filters.push(
    `${croppedInput(source, item.crop)}${filters.join(',')}${drawn}`,
    `${from}${drawn}overlay=${options}${to}`,
  );
}

/** The item's pictures at the output's rate. */
function itemInput(graph: Graph, item: OverlayItem, fps: number, count: number): string {
  const { path, file, in: begin, cut } = item;
  if (begin === undefined || !file) {
    return `[${addInput(graph, ...pictureInput(file ?? { path }, count / fps))}:v]fps=${fps}:start_time=0,`;
  }
  const from = begin + itemFrames(item, fps).first / fps - item.start;
  const until = sourceStop(from + (count - 1) / fps, 1 / fps, cut);
  return videoInput(graph, file, { from, seconds: until - from, timing: framesFrom0(fps, count) });
}

function place({ x, y, motion, below }: OverlayItem, size: Size, { width, height }: Frame): string {
  const left = `x=${decimal((width * x) / 100, 3)}-w/2`;
  const middle = (height * y) / 100;
  if (!motion || below === undefined) return `${left}:y=${decimal(middle, 3)}-h/2`;
  // The bottom of the last line stays where it is while the caption grows.
  const under = (height * below) / 100;
  return `${left}:y=${decimal(middle + size.height / 2 - under, 3)}-h*${decimal(1 - under / size.height, 3)}`;
}
