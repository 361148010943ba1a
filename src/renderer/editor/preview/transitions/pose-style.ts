import type { CSSProperties } from 'react';
import type { Pose } from '../../../../shared/project/transition-pose.ts';

/** An element that is not drawn at all comes back a frame late. */
const LEAST_OPACITY = 0.002;
/** Blurs are written in em: in a frame, and in a sample of a look, one is a thirtieth of the width. */
const EMS_ACROSS = 30;

/** Whether a look works on pixels, which styles cannot do. */
export const needsFilter = ({ split, pixel, bands }: Pose) =>
  split !== 0 || pixel > 0 || bands.some(({ dx }) => dx !== 0);

/** Draws a pose on an element that covers the frame, with the filter that its pixels need. */
export function poseStyle(pose: Pose, filterId?: string): CSSProperties {
  const { opacity, x, y, scale, rotate, blur, dim } = pose;
  const isMoved = x !== 0 || y !== 0 || scale !== 1 || rotate !== 0;
  const filters = [
    blur > 0 && `blur(${EMS_ACROSS * blur}em)`,
    filterId && `url(#${filterId})`,
    dim > 0 && `brightness(${1 - dim})`,
  ].filter(Boolean);
  return {
    opacity: Math.max(LEAST_OPACITY, opacity),
    transform: isMoved ? `translate(${x * 100}%, ${y * 100}%) scale(${scale}) rotate(${rotate}deg)` : undefined,
    filter: filters.length > 0 ? filters.join(' ') : undefined,
  };
}
