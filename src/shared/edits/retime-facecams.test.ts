import { expect, test } from 'vitest';
import type { Clip } from '../project/clip.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import { sampleClip, sampleFacecam, sampleProject } from '../project/samples.ts';
import { footageUnder, keepOnFootage, retimeFacecams } from './retime-facecams.ts';

const a = sampleClip({ id: 'a', start: 0, in: 20, duration: 4 });
const b = sampleClip({ id: 'b', start: 4, in: 50, duration: 6 });
const project = sampleProject({ video: [a, b], facecams: [sampleFacecam({ id: 'cam', start: 1, duration: 5 })] });
const spans = (blocks: FacecamBlock[]) => blocks.map(({ id, start, duration }) => [id, start, duration]);

test.each<[string, Clip[], (string | number)[][]]>([
  ['stays where nothing changed', [a, b], [['cam', 1, 5]]],
  [
    'parts when its clips change places',
    [
      { ...b, start: 0 },
      { ...a, start: 6 },
    ],
    [
      ['cam', 0, 2],
      ['cam:cut:1', 7, 3],
    ],
  ],
  ['loses what lay over a deleted clip', [{ ...b, start: 0 }], [['cam', 0, 2]]],
  [
    'loses what is trimmed off',
    [
      { ...a, in: 22, duration: 2 },
      { ...b, start: 2 },
    ],
    [['cam', 0, 4]],
  ],
  ['stretches with a slower clip', [{ ...a, speed: 0.5, duration: 8 }], [['cam', 2, 6]]],
])('a block %s', (_, after, expected) => {
  expect(spans(retimeFacecams(project, after))).toEqual(expected);
});

test('a block is kept on the footage under it, with ids that no other block has', () => {
  const gap = sampleProject({
    video: [a, { ...b, start: 6 }],
    facecams: [sampleFacecam({ id: 'cam:cut:1', start: 40 }), sampleFacecam({ id: 'cam', start: 2, duration: 6 })],
  });
  expect(spans(keepOnFootage(gap, ['cam']).facecams)).toEqual([
    ['cam', 2, 2],
    ['cam:cut:2', 6, 2],
    ['cam:cut:1', 40, 10],
  ]);
  expect(keepOnFootage(gap, ['cam:cut:1']).facecams).toHaveLength(1);
  expect(keepOnFootage(gap, ['a'])).toBe(gap);
  expect(footageUnder(gap.video, { start: 4, duration: 3 })).toEqual({ from: 6, to: 12 });
  expect(footageUnder(gap.video, { start: 4, duration: 2 })).toBeUndefined();
});
