import { glitchBandSets } from '../project/glitch.ts';
import { pixelGrid } from '../project/pixelate.ts';
import type { Pose } from '../project/transition-pose.ts';
import { inRgb } from './filter-texts.ts';
import { commandedFilter, frameSwitch } from './frame-values.ts';
import { even } from './numbers.ts';
import type { Frame } from './output.ts';

/** One picture lies on another, at its own place in each frame. */
export function movingOverlay(
  inputs: string,
  fps: number,
  xs: readonly number[],
  ys: readonly number[],
  output: string,
): string {
  const place = `x=${frameSwitch(xs, fps, 0)}:y=${frameSwitch(ys, fps, 0)}`;
  return `${inputs}overlay=${place}:format=yuv420:alpha=straight${output}`;
}

interface PosedPicture {
  statements: string[];
  /** Pixels to add to the picture's place, when it was enlarged. */
  dx: number;
  dy: number;
}

/**
 * Blurs, tears, pixelates, zooms, turns and fades a picture as the poses say, ending on the named label. What rests
 * in every frame costs no filter.
 */
export function posedPicture(name: string, input: string, poses: readonly Pose[], frame: Frame): PosedPicture {
  const { width, height, fps } = frame;
  const blur = blurred(name, poses, frame);
  const torn = tornStrips(name, input, [...blur.filters, ...split(name, poses, frame)], poses, frame);
  const chain = pixelated(poses, frame);
  const zoom = zoomed(name, poses, frame);
  chain.push(...zoom.filters);
  if (poses.some(turns)) {
    const angles = poses.map(({ rotate }) => (rotate * Math.PI) / 180);
    chain.push(`rotate=a=${frameSwitch(angles, fps)}:c=none:ow=iw:oh=ih`);
  }
  if (poses.some(({ dim, opacity }) => dim > 0 || opacity < 1)) {
    const levels = poses.map(({ dim, opacity }) => ({ rr: 1 - dim, gg: 1 - dim, bb: 1 - dim, aa: opacity }));
    chain.push(...inRgb([commandedFilter('colorchannelmixer', `${name}m`, fps, levels)]));
  }
  const filters = [...torn.filters, ...chain].join(',') || 'null';
  const statements = [...torn.statements, `${torn.label}${filters}[${name}]`];
  return { statements, dx: (width - zoom.width) / 2 - blur.margin, dy: (height - zoom.height) / 2 - blur.margin };
}

const turns = ({ rotate }: Pose) => Math.abs(rotate) > 0.001;

/** With fewer passes a blur lets through what it should hide: it would look weaker than on the stage. */
const BLUR_PASSES = 'steps=4';

/** Whether nothing but its blur and its place makes the picture another one. */
const keepsShape = ({ scale, rotate, split, pixel, bands }: Pose) =>
  scale === 1 && rotate === 0 && split === 0 && pixel === 0 && bands.length === 0;

/**
 * The picture is blurred inside a transparent margin, so that nothing of its edges comes back in. Of one that is only
 * moved the margin stays: its soft edge lies over the picture beside it.
 */
function blurred(name: string, poses: readonly Pose[], { width, height, fps }: Frame) {
  const sigmas = poses.map(({ blur }) => blur * width);
  const most = Math.max(...sigmas);
  if (most <= 0) return { filters: [], margin: 0 };
  const margin = even(3 * most);
  const isSpread = poses.every(keepsShape) && poses.some(({ x, y }) => x !== 0 || y !== 0);
  const blur = commandedFilter(
    'gblur',
    `${name}g`,
    fps,
    sigmas.map((sigma) => ({ sigma, sigmaV: sigma })),
  );
  const filters = inRgb([
    'format=gbrap',
    `pad=w=${width + 2 * margin}:h=${height + 2 * margin}:x=${margin}:y=${margin}:color=black@0`,
    `${blur}:${BLUR_PASSES}`,
    'unpremultiply=inplace=1',
    ...(isSpread ? [] : [`crop=${width}:${height}:${margin}:${margin}`]),
  ]);
  return { filters, margin: isSpread ? margin : 0 };
}

/** Red to one side, green and blue to the other. */
function split(name: string, poses: readonly Pose[], { width, height, fps }: Frame): string[] {
  const shifts = poses.map((pose) => Math.round(pose.split * width));
  const most = Math.max(...shifts.map(Math.abs));
  if (most === 0) return [];
  const margin = even(most);
  return inRgb([
    `pad=w=${width + 2 * margin}:h=${height}:x=${margin}:y=0:color=black`,
    commandedFilter(
      'rgbashift',
      `${name}s`,
      fps,
      shifts.map((shift) => ({ rh: shift, gh: -shift, bh: -shift })),
    ),
    `crop=${width}:${height}:${margin}:0`,
  ]);
}

interface Chain {
  statements: string[];
  label: string;
  filters: string[];
}

/** Lays the strips that a glitch shifts sideways over the picture that they are cut from. */
function tornStrips(name: string, input: string, before: string[], poses: readonly Pose[], frame: Frame): Chain {
  const { width, height, fps } = frame;
  const strips = glitchBandSets.flat().flatMap((band) => {
    const top = even(band.y * height);
    const tall = Math.min(even(band.h * height), height - top);
    const shifts = poses.map(({ bands }) => {
      const shown = bands.find(({ set, index }) => set === band.set && index === band.index);
      return Math.round((shown?.dx ?? 0) * width);
    });
    return tall > 0 && shifts.some((shift) => shift !== 0) ? [{ top, tall, shifts }] : [];
  });
  if (strips.length === 0) return { statements: [], label: input, filters: before };

  const copies = strips.map((_, index) => `[${name}c${index}]`).join('');
  const statements = [`${input}${[...before, `split=${strips.length + 1}`].join(',')}[${name}b0]${copies}`];
  for (const [index, { top, tall, shifts }] of strips.entries()) {
    const inputs = `[${name}b${index}][${name}d${index}]`;
    statements.push(
      `[${name}c${index}]crop=${width}:${tall}:0:${top}[${name}d${index}]`,
      movingOverlay(inputs, fps, shifts, [top], `[${name}b${index + 1}]`),
    );
  }
  return { statements, label: `[${name}b${strips.length}]`, filters: [] };
}

/** A scale right behind a filter that changes its frame size misses the change and hangs; null in between tells it. */
const NOTICE_SIZE = 'null';

/** Else four blocks would share one. Like null, it tells the new size. */
const ONE_COLOUR_PER_BLOCK = 'format=yuva444p';

function pixelated(poses: readonly Pose[], { width, height, fps }: Frame): string[] {
  const grids = poses.map(({ pixel }) => pixelGrid(pixel, width, height));
  if (!grids.some(Boolean)) return [];
  const across = frameSwitch(
    grids.map((grid) => grid?.across ?? width),
    fps,
    0,
  );
  const down = frameSwitch(
    grids.map((grid) => grid?.down ?? height),
    fps,
    0,
  );
  return [
    `scale=w=${across}:h=${down}:eval=frame:flags=neighbor`,
    ONE_COLOUR_PER_BLOCK,
    `scale=${width}:${height}:flags=neighbor`,
  ];
}

function zoomed(name: string, poses: readonly Pose[], { width, height, fps }: Frame) {
  const resting = { filters: [] as string[], width, height };
  if (!poses.some(({ scale }) => scale > 1.0001)) return resting;
  // Frames that do not show the picture say nothing about its size.
  const shown = poses.filter(({ opacity }) => opacity > 0);
  const scale = shown[0]?.scale ?? 1;
  const moves = poses.some((pose) => turns(pose) || pose.x !== 0 || pose.y !== 0);
  if (moves && shown.every((pose) => Math.abs(pose.scale - scale) <= 0.000001)) {
    // Enlarged as a whole, so that moving and turning it bares no edge.
    const size = { width: even(width * scale), height: even(height * scale) };
    return { filters: [`scale=${size.width}:${size.height}`], ...size };
  }
  const views = poses.map((pose) => {
    const w = even(width / Math.max(1, pose.scale));
    const h = even(height / Math.max(1, pose.scale));
    return { w, h, x: Math.round((width - w) / 2), y: Math.round((height - h) / 2) };
  });
  return {
    ...resting,
    filters: [commandedFilter('crop', `${name}z`, fps, views), NOTICE_SIZE, `scale=${width}:${height}`],
  };
}
