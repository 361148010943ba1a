import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  sampleAudio,
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleOverlay,
  sampleProject,
  sampleText,
} from '../../../../shared/project/samples.ts';
import { axisSeconds, fitZoom, rulerStep, zoomFromWheel } from '../../controller/timeline-view.ts';
import { pageTo } from './follow-playhead.ts';
import { clampTimelineHeight, savedRowHeights, savedTimelineHeight } from './remembered-sizes.ts';
import { placeRows, rowItems, shownRows } from './rows.ts';
import { dragBarEnd, zoomBarThumb, zoomBarView } from './zoom-bar-view.ts';

const idle = { dropping: false, pressed: null };
const clips = [sampleClip()];
const videoLayer = sampleOverlay({ id: 'layer', in: 0, row: 1, mediaId: 'silent' });

test.each([
  ['an empty project', {}, idle, 'v1 a1'],
  ['texts, captions and cams', { texts: [sampleText()], facecams: [sampleFacecam()] }, idle, 'visual-1 fc v1 a1'],
  [
    'a silent video on the second layer',
    { overlays: [videoLayer] },
    idle,
    'visual-2 visual-1 v1 a1 layer-audio-1 layer-audio-2',
  ],
  ['files over the window', { texts: [sampleText()] }, { ...idle, dropping: true }, 'visual-2 visual-1 v1 a1 a2 a3'],
  [
    'a drag that takes the last effect away',
    {},
    { ...idle, pressed: sampleProject({ sfx: [sampleAudio()] }) },
    'v1 a1 a3',
  ],
])('%s has its rows', (_, lanes, state, rows) => {
  const project = sampleProject({ video: clips, ...lanes });
  expect(
    shownRows(project, state)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(rows);
});

test('rows stand below each other, each with what belongs on it', () => {
  const silent = sampleMedia({ id: 'silent', hasAudio: false });
  const project = sampleProject({
    media: [sampleMedia(), silent],
    video: [...clips, sampleClip({ id: 'mute', start: 10, mediaId: 'silent' })],
    overlays: [videoLayer],
  });
  const rows = placeRows(shownRows(project, idle), { a1: 60 });
  expect(rows.map(({ id, top, height }) => [id, top, height])).toEqual([
    ['visual-2', 0, 38],
    ['visual-1', 38, 38],
    ['v1', 76, 50],
    ['a1', 126, 60],
    ['layer-audio-1', 186, 38],
    ['layer-audio-2', 224, 38],
  ]);
  expect(
    rows.map((row) =>
      rowItems(project, row)
        .map(({ id }) => id)
        .join(' '),
    ),
  ).toEqual(['layer', '', 'clip mute', 'clip', '', '']);
});

test('what the last row has no room for hides nothing shorter there', () => {
  const texts = [10, 10, 2, 10].map((duration, index) => sampleText({ id: `text${index}`, duration }));
  const row = { id: 'visual-3', kind: 'visual', layer: 2 } as const;
  expect(rowItems(sampleProject({ texts }), row).map(({ id }) => id)).toEqual(['text3', 'text2']);
});

test('a notch of the wheel changes the zoom by a tenth, down to 2 and up to 90', () => {
  const notch = (zoom: number, amount: number) => zoomFromWheel(zoom, { pinch: false, amount });
  expect([notch(26, 1), notch(26, -1), notch(2, -1), notch(90, 1)]).toEqual([29, 23, 2, 90]);
  expect(notch(20, 0.5)).toBeCloseTo(20 * Math.sqrt(1.1));
  expect(zoomFromWheel(20, { pinch: true, amount: 0.2 })).toBeCloseTo(20 * Math.E ** 0.2);
});

test('the whole project is fitted with some air behind it', () => {
  const lasting = (duration: number) => sampleProject({ video: [sampleClip({ duration })] });
  expect([
    fitZoom(lasting(30), 800),
    fitZoom(lasting(2), 800),
    fitZoom(sampleProject(), 800),
    fitZoom(lasting(30), 0),
  ]).toEqual([24, 90, undefined, undefined]);
  expect([axisSeconds(sampleProject()), axisSeconds(lasting(100))]).toEqual([60, 120]);
  expect([26, 90, 2, 0.1].map(rulerStep)).toEqual([3, 1, 60, 600]);
});

test('the zoom bar shows the view, and its ends zoom within the limits', () => {
  const view = zoomBarView(520, 780, 26, 100);
  expect(view).toEqual({ from: 20, to: 50, span: 100 });
  expect(zoomBarThumb(view, 1000)).toEqual({ left: 200, width: 300 });
  // A long project leaves a thumb that can still be grabbed.
  expect(zoomBarThumb({ from: 0, to: 1, span: 1000 }, 1000)).toEqual({ left: 0, width: 36 });
  const drag = (end: 'start' | 'end', px: number) => dragBarEnd(view, end, px, 1000, 900);
  expect(drag('start', 100)).toEqual({ from: 30, to: 50 });
  expect(drag('start', 900)).toEqual({ from: 40, to: 50 });
  expect(drag('start', -900)).toEqual({ from: 0, to: 50 });
  expect(drag('end', 900)).toEqual({ from: 20, to: 100 });
});

test('the lanes turn a page when the playhead leaves them', () => {
  expect([pageTo(500, 0, 800), pageTo(801, 0, 800), pageTo(900, 1000, 800), pageTo(10, 1000, 800)]).toEqual([
    0, 777, 124, 0,
  ]);
  // As playing starts, what lies ahead counts, wherever the playhead was.
  expect([pageTo(900, 1000, 800, false), pageTo(2900, 1000, 800, true)]).toEqual([876, 2124]);
});

const storage = new Map<string, string>();
beforeEach(() => vi.stubGlobal('localStorage', { getItem: (key: string) => storage.get(key) ?? null }));
afterEach(() => vi.unstubAllGlobals());

test.each([
  ['"abc"', 1000, 255],
  ['0', 1000, 255],
  ['1000', 1000, 480],
  ['1000', 600, 410],
  ['400', 300, 160],
])('a remembered height of %s in a window of %i px opens at %i px', (saved, innerHeight, height) => {
  vi.stubGlobal('innerHeight', innerHeight);
  storage.set('strovia-timeline-height', saved);
  expect(savedTimelineHeight()).toBe(height);
  expect(clampTimelineHeight(height)).toBe(height);
});

test.each([
  ['{"v1": 500, "a1": "x", "fc": 10}', { v1: 112, fc: 26 }],
  ['[1, 2]', {}],
  ['{', {}],
])('remembered row heights of %s are mended', (saved, heights) => {
  storage.set('strovia-timeline-track-heights', saved);
  expect(savedRowHeights()).toEqual(heights);
});
