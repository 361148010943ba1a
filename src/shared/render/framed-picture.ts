import { facecamGeometry, type Rect } from '../facecams/geometry.ts';
import { clipRect } from '../project/clip-rect.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import { sourceAspect } from '../project/media.ts';
import { filledPicture, type OpenGraph, type SourceKind } from './filled-picture.ts';
import { centredFit, croppedInput, cropTo, type Fit, placedFit, type Size } from './framing.ts';
import { even } from './numbers.ts';
import type { Frame } from './output.ts';
import type { RenderPlan } from './render-plan.ts';
import type { ClipSegment } from './segments.ts';

/** A piece's pictures in the output's frame: alone, or with the cams of its facecam block. */
export function framedPicture(
  input: string,
  name: string,
  plan: RenderPlan,
  segment: ClipSegment,
  kind: SourceKind,
): OpenGraph {
  const { facecam } = segment;
  if (!facecam) return wholeFrame(input, name, plan, segment, kind);
  return facecam.layout === 'free'
    ? freeLayout(input, name, plan, segment, facecam, kind)
    : bandLayout(input, name, plan, segment, facecam);
}

function wholeFrame(input: string, name: string, plan: RenderPlan, { clip }: ClipSegment, kind: SourceKind): OpenGraph {
  const { project, frame } = plan;
  const rect = clipRect(project, clip);
  const [w, h] = [(frame.width * rect.w) / 100, (frame.height * rect.h) / 100];
  const isCentred = clip.zoom === 1 && clip.x === 50 && clip.y === 50;
  const fit = isCentred
    ? centredFit(w, h, frame)
    : placedFit((frame.width * rect.x) / 100 - w / 2, (frame.height * rect.y) / 100 - h / 2, w, h, frame);
  return filledPicture(croppedInput(input, clip.crop), name, project.settings, fit, frame, kind);
}

function geometryOf({ project }: RenderPlan, { clip, media }: ClipSegment, facecam: FacecamBlock) {
  return facecamGeometry(project.settings.aspect, facecam, clip, sourceAspect(media));
}

const SOLID: SourceKind = { isImage: false, isTransparent: false };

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
    SOLID,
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
  kind: SourceKind,
): OpenGraph {
  const { width, height } = plan.frame;
  const { cells } = geometryOf(plan, segment, facecam);
  const game = wholeFrame(`[g${name}]`, `a${name}`, plan, segment, kind);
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
