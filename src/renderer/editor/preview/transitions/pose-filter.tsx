import type { ReactNode } from 'react';
import { pixelGrid } from '../../../../shared/project/pixelate.ts';
import type { Pose } from '../../../../shared/project/transition-pose.ts';
import type { Size } from '../../../../shared/render/framing.ts';
import { type PixelateMap, pixelateMap, STRIP } from './pixelate-map.ts';
import { placesPicture } from './places-picture.ts';

interface PoseFilterProps extends Size {
  id: string;
  pose: Pose;
  /** The size of the rendered video, by which blocks are counted. */
  output: Size;
}

const SPLIT = 'split';
const TORN = 'torn';
const RED = '1 0 0 0 0  0 0 0 0 0  0 0 0 0 0  0 0 0 1 0';
const GREEN_AND_BLUE = '0 0 0 0 0  0 1 0 0 0  0 0 1 0 0  0 0 0 1 0';

/**
 * The effects of a pose that work on pixels, as a filter for an element of this size. It stands in an `<svg>` without
 * a size, beside the element.
 */
export function PoseFilter({ id, pose, width, height, output }: PoseFilterProps) {
  const grid = pixelGrid(pose.pixel, output.width, output.height);
  const map = grid && pixelateMap(grid, width * devicePixelRatio, height * devicePixelRatio);
  return (
    <filter
      id={id}
      x="0"
      y="0"
      width="1"
      height="1"
      primitiveUnits="userSpaceOnUse"
      // The tables are exact values, which linear light would change.
      colorInterpolationFilters="sRGB"
    >
      {splitChannels(Math.round(pose.split * width))}
      {tearBands(pose, width, height)}
      {map && pixelate(map)}
    </filter>
  );
}

/** Red to the right, green and blue to the left. */
function splitChannels(px: number): ReactNode {
  if (px === 0) return <feOffset in="SourceGraphic" result={SPLIT} />;
  return (
    <>
      <feColorMatrix in="SourceGraphic" values={RED} />
      <feOffset dx={px} result="red" />
      <feColorMatrix in="SourceGraphic" values={GREEN_AND_BLUE} />
      <feOffset dx={-px} result="rest" />
      <feComposite in="red" in2="rest" operator="arithmetic" k1={0} k2={1} k3={1} k4={0} result={SPLIT} />
    </>
  );
}

/** Strips of the picture that are shifted sideways; encoders want their rows to be even. */
function tearBands({ bands }: Pose, width: number, height: number): ReactNode {
  const even = (share: number) => Math.round((share * height) / 2) * 2;
  const moved = bands
    .map(({ index, y, h, dx }) => ({
      name: `band${index}`,
      top: even(y),
      height: Math.min(even(h), height - even(y)),
      dx: Math.round(dx * width),
    }))
    .filter((band) => band.dx !== 0 && band.height > 0);
  return (
    <>
      {moved.map((band) => (
        <feOffset
          key={band.name}
          in={SPLIT}
          dx={band.dx}
          x={0}
          y={band.top}
          width={width}
          height={band.height}
          result={band.name}
        />
      ))}
      <feMerge result={TORN}>
        <feMergeNode in={SPLIT} />
        {moved.map(({ name }) => (
          <feMergeNode key={name} in={name} />
        ))}
      </feMerge>
    </>
  );
}

/** Moves every pixel of a block to the block's middle, by pictures that say for each pixel how far. */
function pixelate({ scale, passes, columns, rows }: PixelateMap): ReactNode {
  const side = STRIP / devicePixelRatio;
  const squares = rows.flatMap((row, down) =>
    columns.map((column, across) => ({
      row,
      column,
      x: across * side,
      y: down * side,
      name: `moves${across}-${down}`,
    })),
  );
  return (
    <>
      <feImage
        href={placesPicture()}
        x={0}
        y={0}
        width={side}
        height={side}
        preserveAspectRatio="none"
        result="places"
      />
      {squares.map(({ row, column, x, y, name }) => [
        <feComponentTransfer key={`${name}-table`} in="places" result={`${name}-table`}>
          <feFuncR type="discrete" tableValues={column} />
          <feFuncG type="discrete" tableValues={row} />
        </feComponentTransfer>,
        <feOffset key={name} in={`${name}-table`} dx={x} dy={y} x={x} y={y} width={side} height={side} result={name} />,
      ])}
      <feMerge result="moves">
        {squares.map(({ name }) => (
          <feMergeNode key={name} in={name} />
        ))}
      </feMerge>
      {Array.from({ length: passes }, (_, pass) => (
        <feDisplacementMap
          // biome-ignore lint/suspicious/noArrayIndexKey: the passes are alike
          key={pass}
          in={pass === 0 ? TORN : `pass${pass - 1}`}
          in2="moves"
          scale={scale / devicePixelRatio}
          xChannelSelector="R"
          yChannelSelector="G"
          result={`pass${pass}`}
        />
      ))}
    </>
  );
}
