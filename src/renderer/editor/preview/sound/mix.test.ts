import { afterEach, expect, test, vi } from 'vitest';
import {
  sampleAudio,
  sampleClip,
  sampleMedia,
  sampleOverlay,
  sampleProject,
} from '../../../../shared/project/samples.ts';
import { followLoudness, type Loudness } from './loudness.ts';
import { mixItems } from './mix-items.ts';

const media = [sampleMedia({ id: 'one' }), sampleMedia({ id: 'two' })];

test('the piece that comes in runs in silence, rises, and stands in while its join is held', () => {
  const transition = { look: 'crossfade', duration: 1 } as const;
  const project = sampleProject({
    media,
    video: [
      sampleClip({ id: 'a', mediaId: 'one', duration: 4, transition }),
      sampleClip({ id: 'b', mediaId: 'two', start: 4, in: 1, speed: 2, volume: 0.8 }),
    ],
  });
  const [item, ...others] = mixItems(project);
  expect(others).toEqual([]);
  // It can't start before its file does: at double speed, half a second before its cut.
  expect(item).toMatchObject({ id: 'transition-a-b', mediaId: 'two', start: 3.5, in: 0, duration: 3, speed: 2 });
  const gains = [3.4, 4, 4.5, 5].map((time) => item?.gainAt(time, time === 4.5 ? 'a-b' : undefined));
  expect(gains).toEqual([0, expect.closeTo(0.8 * Math.SQRT1_2, 9), 0.8, 0]);
});

test('music, effects and layers sound with their own gains; a silent clip brings nothing', () => {
  const project = sampleProject({
    media,
    video: [
      sampleClip({ id: 'a', mediaId: 'one', duration: 2 }),
      sampleClip({ id: 'b', mediaId: 'two', start: 2, duration: 2, volume: 0 }),
    ],
    music: [sampleAudio({ id: 'music', mediaId: 'one', duck: true })],
    overlays: [sampleOverlay({ id: 'layer', mediaId: 'two', in: 3, volume: 0.5 })],
  });
  const items = mixItems(project);
  expect(items.map(({ id }) => id)).toEqual(['music', 'layer']);
  // Ducked under the clip that is heard.
  expect(items.map((item) => [1, 3].map((time) => item.gainAt(time, undefined)))).toEqual([
    [0.25, 1],
    [0.5, 0.5],
  ]);
});

afterEach(() => vi.useRealTimers());

test('loudness is measured once the mix has settled, and an older level holds meanwhile', async () => {
  vi.useFakeTimers();
  const quiet = sampleProject({ media, video: [sampleClip({ mediaId: 'one' })] });
  const louder = { ...quiet, video: [sampleClip({ mediaId: 'one', volume: 2 })] };
  const moved = { ...louder, name: 'Another name' };
  const level = { gainDb: 3, limited: false };
  const measure = vi.fn(async () => ({ status: 'measured', level }) as const);
  let now: Loudness | undefined;
  const loudness = followLoudness(measure, (next) => {
    now = next;
  });

  loudness.follow(quiet);
  expect(now).toEqual({ state: 'measuring', level: null, reason: null });
  await vi.advanceTimersByTimeAsync(300);
  loudness.follow(louder);
  await vi.advanceTimersByTimeAsync(300);
  expect(measure).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(100);
  expect(measure.mock.calls).toEqual([[louder]]);
  expect(now).toEqual({ state: 'ready', level, reason: null });

  // The same mix keeps its answer; another one that can't be measured keeps the level.
  loudness.follow(moved);
  expect(now?.state).toBe('ready');
  measure.mockRejectedValueOnce(new Error('gone'));
  loudness.follow(quiet);
  await vi.advanceTimersByTimeAsync(400);
  expect(now).toEqual({ state: 'failed', level, reason: null });
  loudness.tryAgain();
  await vi.advanceTimersByTimeAsync(400);
  expect(now?.state).toBe('ready');
  loudness.follow(undefined);
  expect(now?.state).toBe('off');
});

test('a measurement that ends after its preview has gone changes nothing', async () => {
  vi.useFakeTimers();
  const onChange = vi.fn();
  const measure = async () => {
    await new Promise((done) => setTimeout(done, 1000));
    return { status: 'measured', level: null } as const;
  };
  const loudness = followLoudness(measure, onChange);
  loudness.follow(sampleProject({ media, video: [sampleClip({ mediaId: 'one' })] }));
  await vi.advanceTimersByTimeAsync(400);
  loudness.stop();
  onChange.mockClear();
  await vi.advanceTimersByTimeAsync(1000);
  expect(onChange).not.toHaveBeenCalled();
});
