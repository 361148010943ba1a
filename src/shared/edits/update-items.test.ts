import { expect, test } from 'vitest';
import type { CropBox } from '../project/crop.ts';
import type { Project } from '../project/document.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import {
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleOverlay,
  sampleProject,
  sampleShape,
} from '../project/samples.ts';
import { cropOverlay } from './crop-item.ts';
import { scaleVideo } from './scale-video.ts';
import { updateClip, updateOverlay, updateShape } from './update-items.ts';
import { updateSettings } from './update-settings.ts';

test.each([
  [1, { zoom: 20 }, { zoom: 10 }],
  [12, { zoom: 20 }, { zoom: 12 }],
  [1, { zoom: 0.05 }, { zoom: 0.1 }],
  [1, { x: -5, y: 130, volume: 2 }, { x: 0, y: 100, volume: 2 }],
])('a clip at zoom %d takes %o as %o', (zoom, patch, expected) => {
  const project = sampleProject({ video: [sampleClip({ zoom })] });
  expect(updateClip(project, 'clip', patch).video[0]).toMatchObject(expected);
});

test('a picture can be moved past the edge of the frame for as long as it covers the frame', () => {
  const moved = (project: Project, x: number) => updateClip(project, 'clip', { x });
  const filled = scaleVideo(sampleProject({ video: [sampleClip()] }), 'fill');
  const [left, right] = [moved(filled, 999), moved(filled, -999)];
  // Its width is 316 % of the frame's.
  expect([left, right].map(({ video }) => video[0]?.x)).toEqual([expect.closeTo(158.02), expect.closeTo(-58.02)]);
  expect(updateClip(left, 'clip', { zoom: 1 }).video[0]?.x).toBe(100);
  const half = { ...filled, facecams: [sampleFacecam({ duration: 5, layout: 'split' })] };
  expect(moved(updateClip(half, 'clip', { zoom: 1.2 }), 999).video[0]?.x).toBe(100);
});

test('a crop goes only when the patch says so', () => {
  const crop: CropBox = [0, 0, 0.5, 1];
  const project = updateClip(sampleProject({ video: [sampleClip()] }), 'clip', { crop });
  expect(updateClip(project, 'clip', { zoom: 2 }).video[0]?.crop).toEqual(crop);
  expect(updateClip(project, 'clip', { crop: undefined }).video[0]).not.toHaveProperty('crop');
  expect(updateClip(project, 'clip', { crop: [0, 0, 1, 1] }).video[0]).not.toHaveProperty('crop');
});

test('only video layers have a volume, and shapes keep their limits', () => {
  const project = sampleProject({
    overlays: [sampleOverlay({ id: 'layer', in: 0 }), sampleOverlay({ id: 'picture' })],
    shapes: [sampleShape()],
  });
  expect(updateOverlay(project, 'layer', { volume: 3 }).overlays[0]?.volume).toBe(2);
  expect(updateOverlay(project, 'picture', { volume: 1, x: 3 }).overlays[1]).toEqual({ ...project.overlays[1], x: 3 });
  expect(updateShape(project, 'shape', { w: 0, radius: 150 }).shapes[0]).toMatchObject({ w: 1, h: 20, radius: 100 });
});

test.each([
  { rotation: 0, box: [0.5, 0, 1, 1], expected: { x: 60, y: 50, w: 20, h: 30 } },
  // Turned by a quarter, the picture's right half lies below, 40 % of the frame's width being 22.5 % of its height.
  { rotation: 90, box: [0.5, 0, 1, 1], expected: { x: 50, y: 55.625, w: 20, h: 30 } },
  { rotation: 0, box: [0, 0.5, 1, 1], expected: { x: 50, y: 57.5, w: 40, h: 15 } },
])('cropping an overlay turned by $rotation to $box leaves its picture in place', ({ rotation, box, expected }) => {
  const project = sampleProject({ overlays: [sampleOverlay({ w: 40, h: 30, rotation })] });
  const cropped = cropOverlay(project, 'overlay', box as CropBox);
  for (const [key, value] of Object.entries(expected)) {
    expect(cropped.overlays[0]).toHaveProperty(key, expect.closeTo(value));
  }
  expect(cropOverlay(cropped, 'overlay', [0, 0, 1, 1]).overlays[0]).toEqual({
    ...project.overlays[0],
    x: expect.closeTo(50),
    y: expect.closeTo(50),
  });
});

test('the main track is framed to cover the frame, to fit it, or as given for its videos', () => {
  const project = sampleProject({
    media: [sampleMedia(), sampleMedia({ id: 'picture', kind: 'image', width: 1080, height: 1920 })],
    video: [sampleClip({ x: 20 }), sampleClip({ id: 'still', mediaId: 'picture', zoom: 3 })],
  });
  const zooms = (framed: typeof project) => framed.video.map(({ zoom }) => zoom);
  expect(zooms(scaleVideo(project, 'fill'))).toEqual([expect.closeTo(100 / 31.640625), 1]);
  expect(zooms(scaleVideo(project, 'fit'))).toEqual([1, 1]);
  expect(scaleVideo(project, 'manual')).toBe(project);
  expect(zooms(scaleVideo(project, 'manual', { zoom: 2, x: 1, y: 2 }))).toEqual([2, 3]);
});

test('a video that covers what cams leave of the frame is not zoomed as if they left all of it', () => {
  const zoom = (block: Partial<FacecamBlock>) =>
    scaleVideo(sampleProject({ video: [sampleClip()], facecams: [sampleFacecam(block)] }), 'fill').video[0]?.zoom;
  expect(zoom({ layout: 'split' })).toBe(1);
  expect(zoom({ layout: 'fitted', band: 35 })).toBeCloseTo(65 / 31.640625);
  for (const block of [{ suggested: true }, { cams: [] }]) expect(zoom(block)).toBeCloseTo(100 / 31.640625);
});

test('overlays keep their size against the shorter side when the frame changes', () => {
  const project = sampleProject({ overlays: [sampleOverlay({ w: 40, h: 20 })] });
  const wide = updateSettings(project, { aspect: '16:9' });
  expect(wide.overlays[0]).toMatchObject({ w: 22.5, h: expect.closeTo(35.5556, 3) });
  expect(updateSettings(wide, { aspect: '9:16' }).overlays[0]).toMatchObject({ w: 40, h: expect.closeTo(20) });
  expect(updateSettings(project, { captionSize: 20 }).overlays).toBe(project.overlays);
});
