import { expect, test } from 'vitest';
import { blockSample } from '../../../../shared/project/pixelate.ts';
import { STILL } from '../../../../shared/project/transition-pose.ts';
import { pixelateMap } from './pixelate-map.ts';
import { needsFilter, poseStyle } from './pose-style.ts';

test('a pose becomes a style, and a resting one hardly any', () => {
  expect(poseStyle(STILL)).toEqual({ opacity: 1 });
  expect(poseStyle({ ...STILL, opacity: 0 }).opacity).toBe(0.002);
  expect(poseStyle({ ...STILL, x: -0.5, rotate: 3, blur: 0.1, dim: 0.5 }, 'torn')).toEqual({
    opacity: 1,
    transform: 'translate(-50%, 0%) scale(1) rotate(3deg)',
    filter: 'blur(3em) url(#torn) brightness(0.5)',
  });
  const still = { set: 0, index: 0, y: 0, h: 0.1, dx: 0 };
  expect([STILL, { ...STILL, bands: [still] }, { ...STILL, pixel: 0.1 }].map(needsFilter)).toEqual([
    false,
    false,
    true,
  ]);
});

/** Follows a pixel through the passes of a map, as the filter does; answers where it takes its colour from. */
function sampled(map: NonNullable<ReturnType<typeof pixelateMap>>, at: number): number {
  const entries = map.columns.flatMap((table) => table.split(' ').map(Number));
  let from = at;
  for (let pass = 0; pass < map.passes; pass++) {
    const channel = Math.round((entries[Math.round(from)] ?? 0) * 255) / 255;
    from += map.scale * (channel - 0.5);
  }
  return Math.round(from);
}

test.each([
  [10, 300, 1],
  [3, 600, 2],
])('with %i blocks across %i pixels, each pixel shows the middle of its block', (across, width, passes) => {
  const map = pixelateMap({ across, down: 1 }, width, 20);
  expect(map?.passes).toBe(passes);
  expect(map?.columns).toHaveLength(Math.ceil(width / 256));
  const misses = Array.from({ length: width }, (_, at) =>
    Math.abs((map ? sampled(map, at) : Number.NaN) - blockSample(at, across, width)),
  );
  expect(Math.max(...misses)).toBeLessThanOrEqual(1);
  expect(pixelateMap({ across, down: 1 }, 0, 20)).toBeUndefined();
});
