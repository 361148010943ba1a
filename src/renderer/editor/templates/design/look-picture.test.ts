import { expect, test } from 'vitest';
import { sampleClip, sampleFacecam, sampleMedia, sampleProject } from '../../../../shared/project/samples.ts';
import { lookPicture } from './look-picture.ts';

const rounded = (value: unknown) =>
  JSON.parse(JSON.stringify(value, (_, part) => (typeof part === 'number' ? Math.round(part * 10) / 10 : part)));

test('without a video or a cam there is a picture of both all the same', () => {
  const empty = sampleProject({ media: [], video: [] });
  expect(rounded(lookPicture(empty, false))).toMatchObject({ game: { x: 0, y: 34.2, w: 100, h: 31.6 }, cams: [] });
  expect(rounded(lookPicture(empty, true))).toMatchObject({ cams: [{ x: 0, y: 0, w: 100, h: 35 }] });
});

test('with cams, the clip beneath the first of them counts, and its size as far as it is known', () => {
  const project = sampleProject({
    media: [sampleMedia({ width: 0, height: 0 }), sampleMedia({ id: 'square', width: 100, height: 100 })],
    video: [sampleClip({ zoom: 2 }), sampleClip({ id: 'second', mediaId: 'square', start: 10 })],
    facecams: [sampleFacecam({ start: 10, layout: 'fitted' })],
  });
  const game = (withCam: boolean) => rounded(lookPicture(project, withCam)).game;
  expect(game(false)).toMatchObject({ w: 200, h: 63.3 });
  expect(game(true)).toMatchObject({ w: 100, h: 56.3 });
});
