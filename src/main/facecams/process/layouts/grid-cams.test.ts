import { expect, test } from 'vitest';
import { FRAME_HEIGHT, FRAME_WIDTH, type PixelBox } from '../frames/frame.ts';
import { ANALYSIS_DEFAULTS } from '../rules/analysis-config.ts';
import { faceIn, windowWith } from '../window/drawn-window.ts';
import { findLines } from '../window/lines.ts';
import { gridCams } from './grid-cams.ts';

test('faces in rows and columns with lines between them are a wall of cams', () => {
  const cells = [0, 1, 2].flatMap((row) =>
    [0, 1, 2, 3].map((column): PixelBox => [column * 240, row * 180, column * 240 + 240, row * 180 + 180]),
  );
  const maps = windowWith(...cells);
  const lines = findLines(maps, ANALYSIS_DEFAULTS);
  const wall = gridCams(maps, lines, cells.map(faceIn), ANALYSIS_DEFAULTS);
  expect(wall).toHaveLength(12);
  expect(wall[5]).toMatchObject({ detail: { grid: '4x3' }, score: 3.8 });
  expect(wall[5]?.box).toEqual([240 / FRAME_WIDTH, 180 / FRAME_HEIGHT, 480 / FRAME_WIDTH, 360 / FRAME_HEIGHT]);
  expect(gridCams(maps, lines, cells.slice(0, 5).map(faceIn), ANALYSIS_DEFAULTS)).toEqual([]);
});
