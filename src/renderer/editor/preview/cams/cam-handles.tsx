import type { PointerEvent } from 'react';
import type { Corner } from '../../geometry/cam-places.ts';
import type { ShownCams } from '../../geometry/picture-space.ts';
import { percentRect } from '../../geometry/picture-style.ts';

export const CORNERS = ['nw', 'ne', 'se', 'sw'] as const satisfies Corner[];

interface CamHandlesProps {
  cams: ShownCams;
  onCornerPress: (press: PointerEvent<HTMLElement>, index: number, corner: Corner) => void;
}

/** Outlines the cams of the selected block. In the free layout their corners resize them. */
export function CamHandles({ cams: { block, cells }, onCornerPress }: CamHandlesProps) {
  return cells.map(({ rect }, index) => (
    <div
      // biome-ignore lint/suspicious/noArrayIndexKey: a cam is its place in the block
      key={index}
      className={block.suggested ? 'sv-outline sv-suggested' : 'sv-outline'}
      style={percentRect(rect)}
      aria-hidden="true"
    >
      {block.layout === 'free' &&
        CORNERS.map((corner) => (
          <i
            key={corner}
            className="sv-handle"
            data-at={corner}
            onPointerDown={(press) => onCornerPress(press, index, corner)}
          />
        ))}
    </div>
  ));
}
