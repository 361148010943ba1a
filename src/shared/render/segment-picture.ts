import type { Clip } from '../project/clip.ts';
import { clipEnd } from '../project/time.ts';
import { AS_IT_IS, framesFrom0, TO_BT709 } from './filter-texts.ts';
import { framedPicture } from './framed-picture.ts';
import type { FrameRun } from './output.ts';
import { pictureInput } from './picture-input.ts';
import { addInput, type Graph, type PlannedSegment, type RenderPlan } from './render-plan.ts';
import { type ClipSegment, MIN_GAP } from './segments.ts';
import { cutAfter, sourceStop } from './source-stop.ts';
import { videoInput } from './video-input.ts';

/** Draws a piece of the main track and gives the labels of its parts, in playing order. */
export function segmentPicture(graph: Graph, plan: RenderPlan, index: number): string[] {
  const planned = plan.segments[index];
  if (!planned) return [];
  if (planned.segment.kind === 'clip') return clipPicture(graph, plan, index, planned, planned.segment);
  const { count } = planned.frames;
  if (count === 0) return [];
  const { width, height, fps } = plan.frame;
  const { fill, fillColor } = plan.project.settings;
  const colour = fill === 'color' ? fillColor : 'black';
  const source = `color=c=${colour}:s=${width}x${height}:r=${fps},trim=end_frame=${count}`;
  graph.filters.push(`${source},format=rgb24,scale=${TO_BT709},format=yuv420p,${AS_IT_IS},setsar=1[v${index}]`);
  return [`[v${index}]`];
}

/** A stretch of frames that goes to a label of its own. */
interface Part extends FrameRun {
  label: string;
  alpha: boolean;
}

function clipPicture(
  graph: Graph,
  plan: RenderPlan,
  index: number,
  { frames, lag }: PlannedSegment,
  segment: ClipSegment,
): string[] {
  const { clip, media } = segment;
  const { fps } = plan.frame;
  const end = frames.first + frames.count;
  const coming = plan.windows.findIndex(({ window }) => window.b.id === clip.id && meets(window.b.start, clip.start));
  const going = plan.windows.findIndex(
    ({ window }) => window.a.id === clip.id && meets(clipEnd(window.a), clipEnd(clip)),
  );
  const into = plan.windows[coming];
  const out = plan.windows[going];

  const head = into ? Math.max(0, frames.first - into.frames.first) : 0;
  const tail = out ? Math.max(0, endOf(out.frames) - end) : 0;
  const chain = { first: frames.first - head, count: head + frames.count + tail };
  if (chain.count === 0) return [];

  const wanted = clip.in + (lag - head / fps) * clip.speed;
  const from = Math.max(0, wanted);
  const missing = Math.round(((from - wanted) / clip.speed) * fps);
  const step = clip.speed / fps;
  const until = sourceStop(wanted + (chain.count - 1) * step, step, tail > 0 ? undefined : cutAtEnd(plan, clip));
  const timing = [
    ...framesFrom0(fps, chain.count, clip.speed),
    ...(missing > 0 ? [`tpad=start=${missing}:start_mode=clone`, `trim=end_frame=${chain.count}`] : []),
  ];
  const isImage = media.kind === 'image';
  const isTransparent = isImage || graph.sources?.looks?.get(media.path)?.isTransparent === true;
  // Framing is the dear part: it comes where there are fewer frames to do. The timing drops those before the cut too, and
  // transparent videos have many.
  const isTimedFirst = !isImage && (isTransparent || (media.fps ?? 0) * clip.speed > 0.9 * fps);
  const source = isImage
    ? `[${addInput(graph, ...pictureInput(media, Math.max(segment.duration, chain.count / fps)))}:v]`
    : videoInput(
        graph,
        media,
        { from, seconds: Math.max(MIN_GAP, until - from), timing: isTimedFirst ? timing : [] },
        decoderThreads(plan),
      );
  const piece = framedPicture(source, String(index), plan, segment, { isImage, isTransparent });
  const framed = isTimedFirst ? piece.open : `${piece.open},${timing.join(',')}`;
  const drawn = `${framed},setpts=PTS-STARTPTS,setsar=1,format=yuv420p,${AS_IT_IS}`;

  const plainFirst = into ? Math.max(frames.first, endOf(into.frames)) : frames.first;
  const plainEnd = out ? Math.min(end, out.frames.first) : end;
  const parts: Part[] = [];
  if (plainEnd > plainFirst) {
    parts.push({ first: plainFirst, count: plainEnd - plainFirst, label: `[v${index}]`, alpha: false });
  }
  if (into) parts.push({ ...into.frames, label: `[t${coming}b]`, alpha: true });
  if (out) parts.push({ ...out.frames, label: `[t${going}a]`, alpha: true });
  graph.filters.push(...piece.done, ...divided(drawn, `r${index}`, chain.first, parts));
  return [...(plainEnd > plainFirst ? [`[v${index}]`] : []), ...(out ? [`[tw${going}]`] : [])];
}

/** All decoders stand ready from the start, each with pictures for every thread: many pieces fill the memory. */
const decoderThreads = ({ segments }: RenderPlan) => (segments.length > 4 ? ['-threads', '2'] : []);

/** A piece that is not the last one of its clip ends in no cut. */
function cutAtEnd({ project: { video } }: RenderPlan, piece: Clip): number | undefined {
  const whole = video.find(({ id }) => id === piece.id) ?? piece;
  return clipEnd(whole) - clipEnd(piece) > MIN_GAP ? undefined : cutAfter(whole, video);
}

const meets = (one: number, other: number) => Math.abs(one - other) < 0.000001;
const endOf = ({ first, count }: FrameRun) => first + count;

/** Gives each part its frames of what was drawn. */
function divided(drawn: string, name: string, start: number, parts: readonly Part[]): string[] {
  const cut = ({ first, count, label, alpha }: Part) => {
    const frames = `trim=start_frame=${first - start}:end_frame=${first + count - start},setpts=PTS-STARTPTS`;
    return `${frames}${alpha ? ',format=yuva420p' : ''}${label}`;
  };
  const [only] = parts;
  if (only && parts.length === 1) return [`${drawn},${cut(only)}`];
  const copies = parts.map((_, index) => `[${name}_${index}]`);
  return [`${drawn},split=${parts.length}${copies.join('')}`, ...parts.map((part, i) => `${copies[i]}${cut(part)}`)];
}
