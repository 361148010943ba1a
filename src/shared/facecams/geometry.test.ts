import { expect, test } from 'vitest';
import { sampleClip, sampleFacecam } from '../project/samples.ts';
import { camTrim, clampPlace, facecamGeometry, freeLayout } from './geometry.ts';

const wide = 16 / 9;
const clip = sampleClip();
const about = (values: Record<string, number>) =>
  Object.fromEntries(Object.entries(values).map(([key, value]) => [key, expect.closeTo(value, 1)]));

test('the split layout fills the area under the band, the fitted one shows the whole game in it', () => {
  const split = facecamGeometry('9:16', sampleFacecam(), clip, wide);
  expect(split.area).toEqual({ x: 0, y: 35, w: 100, h: 65 });
  expect(split.picture).toEqual(about({ x: -52.7, y: 35, w: 205.4, h: 65 }));
  expect(split.cells[0]?.crop.map((edge) => edge.toFixed(4))).toEqual(['0.7040', '0.0912', '0.9460', '0.3588']);
  expect(facecamGeometry('9:16', sampleFacecam({ layout: 'fitted' }), clip, wide).picture).toEqual(
    about({ x: 0, y: 51.68, w: 100, h: 31.64 }),
  );
});

test('cams without a place of their own float where the split layout showed them', () => {
  const block = sampleFacecam({
    cams: [
      { box: [0, 0, 0.25, 0.25], kind: 'boxed' },
      { box: [0.01, 0.5, 0.25, 0.9], kind: 'greenscreen', place: { x: 10, y: 20, w: 30 } },
    ],
  });
  const free = freeLayout('9:16', block, wide);
  expect(free.cams.map(({ place }) => place.x)).toEqual([25, 10]);
  const { area, cells, picture } = facecamGeometry('9:16', { ...block, ...free }, clip, wide);
  expect(area.h).toBe(100);
  expect(picture.w).toBe(100);
  const [first] = cells;
  expect((first?.rect.y ?? 0) + (first?.rect.h ?? 0) / 2).toBeCloseTo(17.5);
});

test('a cam loses its border, but not at the edge of the picture', () => {
  expect(camTrim([0, 0.01, 1, 0.5], 2)).toEqual([0, expect.closeTo(0.018), 1, 0.492]);
  expect(camTrim([0.01, 0, 0.5, 1], 2)).toEqual([0.014, 0, 0.496, 1]);
  expect(clampPlace({ x: -3, y: 120, w: 2 })).toEqual({ x: 0, y: 100, w: 5 });
});
