/*
 * Takes a fake window through two screens and a minimized spell with constant process loads, then
 * checks the reports sent on stopping.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import { countStalls, startUiPerformance, stopUiPerformance } from './ui-performance.ts';

/**
 * Hoisted because vi.mock runs before the imports, and its factory needs this function by then.
 */
const trackUsage = vi.hoisted(() => vi.fn());
vi.mock('./track-usage.ts', () => ({ trackUsage }));
vi.mock('../../platform/desktop/process-loads.ts', () => {
  const loads = {
    page: { cpuPercent: 25, memoryBytes: 300 * 2 ** 20 },
    graphics: { cpuPercent: 10, memoryBytes: 0 },
  };
  return { processMeter: () => async () => loads };
});
afterEach(() => vi.unstubAllEnvs());

test('each screen tells what it has cost, and how often it stood still', async () => {
  vi.useFakeTimers();
  vi.stubEnv('STROVIA_TELEMETRY', 'on');
  const window = {
    closed: false,
    place: { state: 'normal' },
    address: 'https://x/#/editor/abc?x=1',
    frameRate: async () => 59.94,
  };
  await startUiPerformance(window as unknown as AppWindow, () => true);
  await vi.advanceTimersByTimeAsync(20_000);
  Object.assign(window, { address: 'https://x/#/vod/abc' });
  await vi.advanceTimersByTimeAsync(10_000);
  // Minimized time is not sampled, so these 10 seconds show up under neither screen.
  Object.assign(window, { place: { state: 'minimized' } });
  await vi.advanceTimersByTimeAsync(10_000);
  // 99 ms is below the hitch limit, 120 and 500 are both hitches, and 500 is a freeze as well.
  countStalls([99, 120, 500].map((ms) => ({ screen: 'editor', ms })));
  stopUiPerformance();
  // After the stop, neither a stall nor another stop has any effect.
  countStalls([{ screen: 'editor', ms: 900 }]);
  stopUiPerformance();

  const costs = { renderer_cpu: 25, gpu_cpu: 10, refresh_hz: 60, window_memory_max_mb: 300 };
  expect(trackUsage.mock.calls.map(([, props]) => props)).toEqual([
    expect.objectContaining({
      ...costs,
      screen: 'editor',
      seconds: 20,
      rendering_seconds: 20,
      hitches: 2,
      freezes: 1,
      longest_ms: 500,
    }),
    expect.objectContaining({ ...costs, screen: 'home', seconds: 10, hitches: 0 }),
  ]);
});
