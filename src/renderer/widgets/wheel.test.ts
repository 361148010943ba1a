import { describe, expect, test } from 'vitest';
import { isNotch, isPinch, travel, type Wheel, wheelNotches } from './wheel.ts';
import { nextScroll, slidTo } from './wheel-slider.ts';
import { stepVolume, type WheelCarry, wheelStep } from './wheel-volume.ts';
import { gestureInput, nextZoomGesture, stepLevels, wheelZoom, type ZoomGesture } from './wheel-zoom.ts';

const wheel = (event: Partial<Wheel>): Wheel => ({
  deltaX: 0,
  deltaY: 0,
  deltaMode: 0,
  ctrlKey: false,
  metaKey: false,
  shiftKey: false,
  timeStamp: 0,
  ...event,
});
const notch = (event: Partial<Wheel> = {}) => wheel({ deltaY: 100, wheelDeltaY: -120, ...event });
const pinch = (event: Partial<Wheel> = {}) => wheel({ deltaY: -40, wheelDeltaY: 120, ctrlKey: true, ...event });

describe('reading the wheel', () => {
  test('lines and pages count as pixels', () => {
    expect(travel(wheel({ deltaMode: 1, deltaY: 3 }))).toBe(120);
    expect(travel(wheel({ deltaMode: 2, deltaX: 1 }))).toBe(800);
  });

  test.each([
    ['a mouse notch', notch(), true, -1],
    ['smooth travel whose legacy value looks like a notch', wheel({ deltaY: 40, wheelDeltaY: -120 }), false, -0.8],
    ['an event without legacy values', wheel({ deltaY: -25 }), false, 0.5],
  ])('%s', (_, event, isOne, notches) => {
    expect(isNotch(event)).toBe(isOne);
    expect(wheelNotches(event)).toBe(notches);
  });

  test('a pinch is told from Ctrl and wheel, and carries no more than a quarter at once', () => {
    expect(isPinch(pinch(), false)).toBe(true);
    expect(isPinch(pinch(), true)).toBe(false);
    expect(wheelZoom(pinch(), false)).toEqual({ pinch: true, amount: Math.log(1.25) });
  });
});

describe('zooming', () => {
  const run = (...events: Wheel[]) =>
    events.reduce<ZoomGesture | null>((gesture, event) => nextZoomGesture(gesture, gestureInput(event, true)), null);

  test.each([
    [
      'Ctrl pressed midway does not turn scrolling into a zoom',
      [wheel({ deltaY: 9 }), wheel({ ctrlKey: true, timeStamp: 250 })],
      'scroll',
      0,
    ],
    ['a pause begins a new gesture', [wheel({ deltaY: 9 }), wheel({ ctrlKey: true, timeStamp: 251 })], 'zoom', 251],
    ['a notch speaks for itself', [wheel({ deltaY: 9 }), notch({ ctrlKey: true, timeStamp: 10 })], 'zoom', 10],
    ['a zoom ends with its key', [wheel({ ctrlKey: true }), wheel({ deltaY: 9, timeStamp: 10 })], 'scroll', 10],
  ] as const)('%s', (_, events, kind, begun) => {
    expect(run(...events)).toMatchObject({ kind, begun });
  });

  const LEVELS = [10, 25, 50, 75, 100, 125, 150, 200];
  const levels = (start: number, isAPinch: boolean, ...amounts: number[]) => {
    let now = { index: start, carry: { pinch: isAPinch, value: 0 } };
    return amounts.map((amount) => {
      now = stepLevels(LEVELS, now.index, now.carry, { pinch: isAPinch, amount });
      return LEVELS[now.index];
    });
  };

  test('levels are reached by whole notches or by the zoom between them', () => {
    expect(levels(4, true, 0.1, 0.1, 0.03)).toEqual([100, 100, 125]);
    expect(levels(4, false, 0.5, -0.4, -0.6, 3)).toEqual([100, 100, 75, 150]);
    expect(levels(7, false, 5, -1)).toEqual([200, 150]);
  });
});

describe('volume', () => {
  const steps = (natural: boolean, ...events: Wheel[]) => {
    let carry: WheelCarry | undefined;
    return events.map((event) => {
      const taken = wheelStep(carry, event, natural);
      carry = taken.carry;
      return taken.step;
    });
  };
  const smooth = (deltaY: number, timeStamp: number) => wheel({ deltaY, timeStamp });

  test('smooth travel adds up to steps, within one run and one direction', () => {
    expect(steps(false, smooth(20, 0), smooth(20, 100), smooth(20, 200))).toEqual([0, 0, -1]);
    expect(steps(true, smooth(20, 0), smooth(20, 100), smooth(20, 200))).toEqual([0, 0, 1]);
    expect(steps(false, smooth(40, 0), smooth(40, 300), smooth(-40, 310))).toEqual([0, 0, 0]);
  });

  test('sideways, Ctrl and Shift are no volume, and one event is one step at most', () => {
    expect(steps(false, notch({ ctrlKey: true }), notch({ shiftKey: true }), notch({ deltaX: 200 }))).toEqual([
      0, 0, 0,
    ]);
    expect(steps(false, notch({ deltaY: -1000, wheelDeltaY: 1200 }))).toEqual([1]);
  });

  test('steps are kept to hundredths within 0 and 1', () => {
    expect([stepVolume(0.97, 1), stepVolume(0.33, -1), stepVolume(0.02, -1)]).toEqual([1, 0.28, 0]);
  });
});

test('a run of the wheel belongs to where it began', () => {
  const began = nextScroll(undefined, undefined, 0);
  const over = nextScroll(began, 'slider', 250);
  expect(over.owner).toBeUndefined();
  expect(nextScroll(over, 'slider', 501).owner).toBe('slider');
});

test('a slider that cannot move any further is left alone', () => {
  expect([slidTo(98, 0, 100, 5), slidTo(100, 0, 100, 5)]).toEqual([100, undefined]);
});
