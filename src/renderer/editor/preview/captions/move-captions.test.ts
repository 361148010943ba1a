import { expect, test } from 'vitest';
import { sampleProject } from '../../../../shared/project/samples.ts';
import { moveCaptions } from './move-captions.ts';

const frame = { width: 600, height: 600 };
const { settings, ...project } = sampleProject();

/** Where captions end up that are 10 percent high and stood in the middle, with their bottom at 60. */
function moved(captionCentred: boolean, dx: number, dy: number) {
  const start = { ...project, settings: { ...settings, captionX: 50, captionY: 60, captionCentred } };
  const { project: next, guides } = moveCaptions(start, frame, 10, dx, dy);
  return [next.settings.captionX, next.settings.captionY, guides];
}

test('centred captions move up and down only, and hold on to lines with top, middle and bottom', () => {
  expect(moved(true, 200, 60)).toEqual([50, 70, { v: null, h: null }]);
  expect(moved(true, 0, -27)).toEqual([50, 55, { v: null, h: 50 }]);
  expect(moved(true, 0, 237)).toEqual([50, 100, { v: null, h: 100 }]);
});

test('others go anywhere, and hold on to the middle', () => {
  expect(moved(false, 60, 0)).toMatchObject([60, 60, { v: null }]);
  expect(moved(false, 5, 0)).toMatchObject([50, 60, { v: 50 }]);
});
