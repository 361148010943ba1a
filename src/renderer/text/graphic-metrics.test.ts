import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { sampleProject } from '../../shared/project/samples.ts';
import type { ProjectSettings } from '../../shared/project/settings.ts';
import { graphicMetrics } from './graphic-metrics.ts';

/** A letter is 36 pixels wide, its spacing not counted: 10 of the 300 units of the frame. */
class MeasuringCanvas {
  getContext = () => ({ measureText: ({ length }: string) => ({ width: 36 * length }) });
}
beforeAll(() => {
  vi.stubGlobal('OffscreenCanvas', MeasuringCanvas);
  // finishedLoads adds a listener to document.fonts, for which a bare EventTarget is enough.
  vi.stubGlobal('document', { fonts: new EventTarget() });
});
afterAll(() => vi.unstubAllGlobals());

const PLAIN: Partial<ProjectSettings> = {
  aspect: '1:1',
  captionFont: 'bebas',
  captionSize: 30,
  captionStroke: false,
  captionShadow: false,
  captionPop: false,
};
const { settings, ...project } = sampleProject({
  captions: [
    { id: 'a', start: 0, duration: 1, text: 'twelve chars' },
    { id: 'b', start: 1, duration: 1, text: 'two\nlines' },
  ],
});
const shown = (given: Partial<ProjectSettings> = {}) => ({ ...project, settings: { ...settings, ...PLAIN, ...given } });
const extent = (given?: Partial<ProjectSettings>) => {
  // The project serves as its own predecessor, since the extent depends on the next one only. The
  // values come out as halfWidth, above, below.
  const next = shown(given);
  return Object.values(graphicMetrics(next, next).captionExtent()).map((value) => Number(value.toFixed(3)));
};

test('captions reach as far as the widest line and the most lines, with all that is around them', () => {
  // Twelve letters are 120 units wide, half of that is 60, and 60 of 300 units are 20 percent. Two
  // lines of 39 units make 78, or 26 percent.
  expect(extent()).toEqual([20, 26, 0]);
  expect(extent({ captionStroke: true, captionStrokeWidth: 3 })).toEqual([21, 27, 1]);
  const box = { captionBackground: true, captionBackgroundPaddingX: 9, captionBackgroundPaddingY: 6 };
  // With a box the stroke adds nothing: (60 + 9) / 3 is 23 and (78 + 6) / 3 is 28.
  expect(extent({ ...box, captionStroke: true })).toEqual([23, 28, 2]);
  expect(extent({ captionPop: true })).toEqual([21.6, 28.08, 0]);
  // Heights are percentages of a lower frame here: 26 × 16 / 9 is 46.222.
  expect(extent({ aspect: '16:9' })).toEqual([20, 46.222, 0]);
});

test('only what changes their size counts as a change', () => {
  const before = shown();
  const isChanged = (next: typeof before) => graphicMetrics(next, before).captionGeometryChanged;
  // The array and its captions are new objects, so only comparing their texts can show that
  // nothing changed.
  const retimed = before.captions.map((caption) => ({ ...caption, start: caption.start + 1 }));
  expect(isChanged({ ...before, captions: retimed })).toBe(false);
  expect(isChanged(shown({ captionColor: '#ff0000', captionY: 20 }))).toBe(false);
  expect(isChanged(shown({ captionSize: 31 }))).toBe(true);
  expect(isChanged({ ...before, captions: retimed.slice(1) })).toBe(true);
});
