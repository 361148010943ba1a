/** How far the upright bounds of a box reach from its centre: `hw` in percent of the frame's width, `hh` of its height. */
export interface HalfExtents {
  hw: number;
  hh: number;
}

interface TurnedBox {
  /** In percent of the frame's width. */
  w: number;
  /** In percent of the frame's height. */
  h: number;
  /** Degrees, clockwise. */
  rotation: number;
}

/** The frame's ratio is its width over its height. */
export function halfExtents({ w, h, rotation }: TurnedBox, frameRatio: number): HalfExtents {
  const angle = (rotation * Math.PI) / 180;
  const cos = Math.abs(Math.cos(angle));
  const sin = Math.abs(Math.sin(angle));
  // A turn keeps lengths only where both sides are measured alike: here, in frame heights.
  const across = (w / 100) * frameRatio;
  const down = h / 100;
  return {
    hw: (((across * cos + down * sin) / 2) * 100) / frameRatio,
    hh: ((across * sin + down * cos) / 2) * 100,
  };
}

export type Alignment = 'left' | 'centre-x' | 'right' | 'top' | 'centre-y' | 'bottom';

/** Where the centre goes: x for the first three alignments, y for the others. */
export function alignedCentre(alignment: Alignment, { hw, hh }: HalfExtents): number {
  switch (alignment) {
    case 'left':
      return hw;
    case 'right':
      return 100 - hw;
    case 'top':
      return hh;
    case 'bottom':
      return 100 - hh;
    case 'centre-x':
    case 'centre-y':
      return 50;
  }
}
