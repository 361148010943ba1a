import { expect, test } from 'vitest';
import { sampleClip, sampleFacecam, sampleProject } from '../../../../shared/project/samples.ts';
import { camsAt, pictureSpace } from '../../geometry/picture-space.ts';
import { moveCam, resizeCam } from '../cams/cam-gestures.ts';
import { movePicture, scalePicture } from './picture-gestures.ts';

const frame = { width: 450, height: 800 };
const clip = sampleClip();

test('a picture is moved within the part of the frame that cams leave, and its guides show there', () => {
  const project = sampleProject({ video: [clip], facecams: [sampleFacecam()] });
  const framed = { ...pictureSpace(project, clip, 1), clip, frame };
  // The area is 520 pixels high.
  const { project: moved, guides } = movePicture(project, framed, 45, 52);
  expect(moved.video[0]).toMatchObject({ x: expect.closeTo(60, 6), y: expect.closeTo(60, 6) });
  expect(guides).toEqual({ v: null, h: null });
  expect(movePicture(project, framed, 2, 900)).toMatchObject({
    project: { video: [{ x: 50, y: 100 }] },
    guides: { v: 50 },
  });
});

test('a picture is scaled about its centre until its sides lie on the edges, and not past its limits', () => {
  const project = sampleProject({ video: [clip] });
  const framed = { ...pictureSpace(project, clip, 1), clip, frame };
  const scaled = scalePicture(project, framed, 1.01);
  expect(scaled).toMatchObject({ project: { video: [{ zoom: expect.closeTo(1, 9) }] }, guides: { v: 0, h: null } });
  expect(scalePicture(project, framed, 40)).toMatchObject({
    project: { video: [{ zoom: 10 }] },
    guides: { v: null, h: null },
  });
});

test('a dragged cam leaves its band, and takes a suggestion up', () => {
  const suggested = sampleFacecam({ suggested: true });
  const project = sampleProject({ video: [clip], facecams: [suggested] });
  const cams = camsAt(project, clip, 1, suggested.id);
  if (!cams) return expect.unreachable();
  const moved = moveCam(project, clip, cams, 0, { dx: 27, dy: 80, frame }).project.facecams[0];
  expect(moved).toMatchObject({ layout: 'free', suggested: false, cams: [{ place: { x: expect.closeTo(56, 6) } }] });
  const free = { ...project, facecams: moved ? [moved] : [] };
  const placed = camsAt(free, clip, 1);
  if (!placed) return expect.unreachable();
  const resized = resizeCam(free, placed, 0, 'se', { dx: -2000, dy: 0, frame });
  expect(resized.project.facecams[0]?.cams[0]?.place?.w).toBe(5);
});
