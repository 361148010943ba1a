import { facecamGeometry, type Rect } from '../facecams/geometry.ts';
import type { Clip } from '../project/clip.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import { clipEnd, sourceAt } from '../project/time.ts';
import { clipRect } from '../timeline/clip-rect.ts';
import { filledPicture, type OpenGraph } from './filled-picture.ts';
import { AS_IT_IS, KEEP_LAST, TO_BT709 } from './filter-texts.ts';
import { croppedInput, cropTo, type Fit, placedFit, type Size, wholeFit } from './framing.ts';
import { decimal, even, time } from './numbers.ts';
import type { Frame, FrameRun } from './output.ts';
import { pictureInput } from './picture-input.ts';
import { addInput, type Graph, type PlannedSegment, type RenderPlan } from './render-plan.ts';
import { type ClipSegment, MIN_GAP } from './segments.ts';

/** Seconds decoded ahead of a piece that begins inside its clip, so that its first frame is the right one. */
const SPLIT_PREROLL = 0.25;

/** Draws a piece of the main track and gives the labels of its parts, in playing order. */
export function segmentPicture(graph: Graph, plan: RenderPlan, index: number): string[] {
  const planned = plan.segments[index];
  if (!planned) return [];
  if (planned.segment.kind === 'clip') return clipPicture(graph, plan, index, planned, planned.segment);
  const { first: _, count } = planned.frames;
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
  { frames }: PlannedSegment,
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

  const head = into ? Math.max(0, frames.first - into.frames.first) : preroll(plan, segment);
  const tail = out ? Math.max(0, endOf(out.frames) - end) : 0;
  const chain = { first: frames.first - head, count: head + frames.count + tail };
  if (chain.count === 0) return [];

  const wanted = clip.in - (head / fps) * clip.speed;
  const seek = Math.max(0, wanted);
  const missing = (seek - wanted) / clip.speed;
  const seconds = chain.count / fps;
  const length = sourceStop(plan, clip, tail) - seek;
  const input =
    media.kind === 'image'
      ? addInput(graph, ...pictureInput(media.path, Math.max(segment.duration, seconds)))
      : addInput(graph, ...decoderThreads(plan), '-ss', time(seek), '-t', time(length), '-an', '-i', media.path);

  const piece = framedPicture(`[${input}:v]`, String(index), plan, segment);
  const timing = [
    KEEP_LAST,
    ...(clip.speed === 1 ? [] : [`setpts=PTS/${decimal(clip.speed, 6)}`]),
    `fps=${fps}:start_time=0`,
    ...(missing > 0 ? [`tpad=start_duration=${time(missing)}:start_mode=clone`] : []),
    `trim=end_frame=${chain.count}`,
  ];
  const drawn = `${piece.open},${timing.join(',')},setpts=PTS-STARTPTS,setsar=1,format=yuv420p,${AS_IT_IS}`;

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

/** Where in its source a piece stops being read: at a true cut exactly there, so that nothing from beyond it shows. */
function sourceStop({ project, frame, splits }: RenderPlan, piece: Clip, tail: number): number {
  const end = clipEnd(piece);
  const whole = project.video.find(({ id }) => id === piece.id) ?? piece;
  const goesOn =
    tail > 0 || splits.some((split) => Math.abs(split - end) <= MIN_GAP && split < clipEnd(whole) - MIN_GAP);
  return sourceAt(whole, end) + (tail / frame.fps) * piece.speed + (goesOn ? 0.1 : 0);
}

const meets = (one: number, other: number) => Math.abs(one - other) < 0.000001;
const endOf = ({ first, count }: FrameRun) => first + count;

function preroll({ project, frame }: RenderPlan, { clip, media }: ClipSegment): number {
  const whole = project.video.find(({ id }) => id === clip.id);
  const played = clip.start - (whole?.start ?? clip.start);
  if (media.kind !== 'video' || played <= MIN_GAP) return 0;
  return Math.min(Math.round(frame.fps * SPLIT_PREROLL), Math.round(played * frame.fps));
}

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

function framedPicture(input: string, name: string, plan: RenderPlan, segment: ClipSegment): OpenGraph {
  const { facecam } = segment;
  if (!facecam) return wholeFrame(input, name, plan, segment);
  return facecam.layout === 'free'
    ? freeLayout(input, name, plan, segment, facecam)
    : bandLayout(input, name, plan, segment, facecam);
}

function wholeFrame(input: string, name: string, plan: RenderPlan, { clip, media }: ClipSegment): OpenGraph {
  const { project, frame } = plan;
  const rect = clipRect(project, clip);
  const [w, h] = [(frame.width * rect.w) / 100, (frame.height * rect.h) / 100];
  const isCentred = clip.zoom === 1 && clip.x === 50 && clip.y === 50;
  const fit = isCentred
    ? wholeFit(frame, Math.round(w) === frame.width && Math.round(h) === frame.height)
    : placedFit((frame.width * rect.x) / 100 - w / 2, (frame.height * rect.y) / 100 - h / 2, w, h, frame);
  return filledPicture(croppedInput(input, clip.crop), name, project.settings, fit, frame, media.kind === 'image');
}

function geometryOf({ project }: RenderPlan, { clip, media }: ClipSegment, facecam: FacecamBlock) {
  const sourceAspect = media.width && media.height ? media.width / media.height : 16 / 9;
  return facecamGeometry(project.settings.aspect, facecam, clip, sourceAspect);
}

/** The cams side by side across the top, the game under them. */
function bandLayout(
  input: string,
  name: string,
  plan: RenderPlan,
  segment: ClipSegment,
  facecam: FacecamBlock,
): OpenGraph {
  const { width, height } = plan.frame;
  const { cells, picture } = geometryOf(plan, segment, facecam);
  const band = even((height * facecam.band) / 100);
  const area: Size = { width, height: height - band };
  const cellWidth = even(width / cells.length);
  const cams = cells.map(({ crop }, index) => {
    const cell = index === cells.length - 1 ? width - cellWidth * index : cellWidth;
    return `[c${name}_${index}]${cropTo(crop)},scale=${cell}:${band},setsar=1[cs${name}_${index}]`;
  });
  const labels = cells.map((_, index) => `[cs${name}_${index}]`).join('');

  const game = filledPicture(
    croppedInput(`[g${name}]`, segment.clip.crop),
    `a${name}`,
    plan.project.settings,
    fitIn(picture, facecam.band, plan.frame, area),
    area,
    false,
  );
  return {
    done: [
      copies(input, name, cells.length),
      ...cams,
      `${labels}${cells.length > 1 ? `hstack=inputs=${cells.length}` : 'null'}[band${name}]`,
      ...game.done,
      `${game.open}[area${name}]`,
    ],
    open: `[band${name}][area${name}]vstack=inputs=2`,
  };
}

function fitIn({ x, y, w, h }: Rect, band: number, { width, height }: Frame, area: Size): Fit | undefined {
  const px = (share: number, whole: number) => (share * whole) / 100;
  return placedFit(px(x, width), px(y - band, height), px(w, width), px(h, height), area);
}

/** The picture as without cams, and each cam over it at its own place. */
function freeLayout(
  input: string,
  name: string,
  plan: RenderPlan,
  segment: ClipSegment,
  facecam: FacecamBlock,
): OpenGraph {
  const { width, height } = plan.frame;
  const { cells } = geometryOf(plan, segment, facecam);
  const game = wholeFrame(`[g${name}]`, `a${name}`, plan, segment);
  const done = [copies(input, name, cells.length), ...game.done];
  let open = game.open;
  for (const [index, { rect, crop }] of cells.entries()) {
    const size = `${even((width * rect.w) / 100)}:${even((height * rect.h) / 100)}`;
    done.push(
      `${open}[f${name}_${index}]`,
      `[c${name}_${index}]${cropTo(crop)},scale=${size},setsar=1[cs${name}_${index}]`,
    );
    const place = `x=${Math.round((width * rect.x) / 100)}:y=${Math.round((height * rect.y) / 100)}`;
    open = `[f${name}_${index}][cs${name}_${index}]overlay=${place}:alpha=straight`;
  }
  return { done, open };
}

/** One copy of the source for the game and one for each cam, which is cut from the whole picture. */
function copies(input: string, name: string, cams: number): string {
  const labels = Array.from({ length: cams }, (_, index) => `[c${name}_${index}]`).join('');
  return `${input}split=${cams + 1}[g${name}]${labels}`;
}
