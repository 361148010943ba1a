import './find-light.css';
import { type CSSProperties, memo } from 'react';
import { clamp01 } from '../../../../shared/highlights/progress.ts';

type Field = readonly [x: number, width: number, colour: string, strength: number];

/** From left to right, in percent of the width. */
const FIELDS: Readonly<Record<'top' | 'bottom', readonly Field[]>> = {
  top: [
    [-4, 116, '84 204 170', 0.46],
    [24, 104, '92 146 246', 0.44],
    [50, 104, '168 104 228', 0.48],
    [76, 96, '238 132 176', 0.4],
    [104, 104, '240 186 104', 0.42],
  ],
  bottom: [
    [-4, 104, '240 186 104', 0.4],
    [24, 96, '238 132 176', 0.4],
    [50, 104, '168 104 228', 0.46],
    [76, 104, '92 146 246', 0.44],
    [104, 116, '84 204 170', 0.44],
  ],
};
/** Across in percent, and from the edge in pixels. */
const SPECKS = {
  top: [
    [12, 0],
    [47, 46],
    [78, 20],
  ],
  bottom: [
    [31, 12],
    [63, 52],
    [89, 26],
  ],
} as const;
const EDGES = ['top', 'bottom'] as const;
/** A fine grid of dots fades out in so many rows. A mask would cost as much as all the light. */
const DOTS = [1, 0.8, 0.6, 0.42, 0.26, 0.12];

/** How far the light reaches in, and how strong it is. */
function lightDepth(progress: number | null) {
  if (progress === null || !Number.isFinite(progress)) return { reach: 1, strength: 0.85 };
  const share = clamp01(progress);
  return { reach: 0.45 + 1.3 * share, strength: 0.42 + 0.58 * share };
}

interface FindLightProps {
  on: boolean;
  /** From 0 to 1; null while there is no measure of it. */
  progress: number | null;
}

/** The light behind the list while its highlights are being found, deeper the farther the search is. */
export function FindLight({ on, progress }: FindLightProps) {
  const { reach, strength } = lightDepth(progress);
  return (
    <div
      className="sv-find-glow"
      data-on={on ? '' : undefined}
      aria-hidden="true"
      style={{ '--reach': reach, '--strength': strength } as CSSProperties}
    >
      <Fields />
      {EDGES.map((edge) => (
        <span key={edge} className="sv-glow-edge" data-edge={edge}>
          {DOTS.map((strength) => (
            <b key={strength} style={{ opacity: strength }} />
          ))}
          {SPECKS[edge].map(([x, y]) => (
            <i key={x} style={{ '--x': `${x}%`, '--y': `${y}px` } as CSSProperties} />
          ))}
        </span>
      ))}
    </div>
  );
}

/** Two bands that drift as a whole. */
const Fields = memo(function Fields() {
  return EDGES.map((edge) => (
    <span key={edge} className="sv-glow-band" data-edge={edge}>
      <span>
        {FIELDS[edge].map(([x, width, colour, strength]) => (
          <i key={x} style={{ '--x': `${x}%`, '--w': `${width}%`, '--c': colour, '--a': strength } as CSSProperties} />
        ))}
      </span>
    </span>
  ));
});
