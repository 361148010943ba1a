import { type TransitionPose, transitionPose } from '../project/transition-pose.ts';
import type { TransitionWindow } from '../project/transition-windows.ts';
import { renumbered } from './filter-texts.ts';
import { commandedFilter } from './frame-values.ts';
import { type Frame, framesOf } from './output.ts';
import { movingOverlay, posedPicture } from './posed-picture.ts';

/** How both pictures stand in each output frame of a transition. */
export function windowPoses(window: TransitionWindow, fps: number): TransitionPose[] {
  const { first, count } = framesOf(window, fps);
  return Array.from({ length: count }, (_, index) => {
    const seconds = (first + index) / fps - window.from;
    return transitionPose(window.transition, seconds / (window.to - window.from), seconds);
  });
}

/** The labels of the pictures that meet, each with as many frames as there are poses; without one it is black. */
export interface Sides {
  a?: string;
  b?: string;
}

/** Draws the outgoing picture over black, the incoming one over it and white over both, ending on the named label. */
export function transitionGraph(name: string, sides: Sides, poses: readonly TransitionPose[], frame: Frame): string[] {
  const { width, height, fps } = frame;
  const canvas = (colour: string) => `color=c=${colour}:s=${width}x${height}:r=${fps},trim=end_frame=${poses.length}`;
  const statements = [`${canvas('black')},format=yuv420p[${name}k]`];
  let current = `[${name}k]`;

  for (const side of ['a', 'b'] as const) {
    const input = sides[side];
    const own = poses.map((pose) => pose[side]);
    if (own.every(({ opacity }) => opacity <= 0)) {
      if (input) statements.push(`${input}nullsink`);
      continue;
    }
    // Black over the black canvas changes nothing.
    if (!input && side === 'a') continue;
    const prefix = name + side;
    if (!input) statements.push(`${canvas('black')},format=yuva420p[${prefix}i]`);
    const picture = posedPicture(prefix, input ?? `[${prefix}i]`, own, frame);
    const xs = own.map(({ x }) => Math.round(x * width + picture.dx));
    const ys = own.map(({ y }) => Math.round(y * height + picture.dy));
    statements.push(...picture.statements, movingOverlay(`${current}[${prefix}]`, fps, xs, ys, `[${prefix}p]`));
    current = `[${prefix}p]`;
  }

  if (poses.some(({ white }) => white > 0)) {
    const fade = poses.map(({ white }) => ({ aa: white }));
    const faded = commandedFilter('colorchannelmixer', `${name}w`, fps, fade);
    statements.push(
      `${canvas('white')},format=yuva420p,${faded}[${name}w]`,
      `${current}[${name}w]overlay=format=yuv420:alpha=straight[${name}wo]`,
    );
    current = `[${name}wo]`;
  }
  return [...statements, `${current}${renumbered(fps)},format=yuv420p[${name}]`];
}
