import type { CSSProperties } from 'react';
import type { Box } from './box-gestures.ts';

/** Puts an element where a box is in the frame. */
export const boxStyle = ({ x, y, w, h, rotation }: Box): CSSProperties => ({
  left: `${x - w / 2}%`,
  top: `${y - h / 2}%`,
  width: `${w}%`,
  height: `${h}%`,
  rotate: rotation === 0 ? undefined : `${rotation}deg`,
});
