/*
 * Drives the updater with fake timers, a package whose downloads the test ends by hand, and guards
 * that are mocks. `updaterFor` starts it with a queue of offers, and the tests then move progress,
 * failure and time, and read the status and the calls. The version rules are tested directly at
 * the end, as pure functions.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { compareVersions, requiresUpdate } from './versions.ts';

// The running version is 1.2.3 throughout, so offers count as newer or required in relation to it.
vi.mock('../build-settings.ts', () => ({ buildSettings: { version: '1.2.3' } }));
/**
 * Mock factories are lifted above the other code, so what they use has to be hoisted with them.
 */
const pushed = vi.hoisted(() => vi.fn());
vi.mock('../core/push-event.ts', () => ({ pushEvent: pushed }));
const trackUsageOnce = vi.hoisted(() => vi.fn());
vi.mock('../reports/track-usage.ts', () => ({ trackUsageOnce }));

beforeEach(() => {
  vi.useFakeTimers();
  // The status lives in a variable of the updater's module; without fresh modules it would pass
  // from one test to the next.
  vi.resetModules();
  vi.clearAllMocks();
  for (const kind of ['warn', 'info'] as const) vi.spyOn(console, kind).mockImplementation(() => {});
});

/** An updater whose downloads end when the test says so. */
async function updaterFor(offers: { version: string; requiredVersion?: string }[]) {
  const { createUpdater, getUpdateStatus } = await import('./updater.ts');
  // Placeholders until a fetch begins. Each fetch then puts its own callbacks here, so `download`
  // steers the latest one.
  const download = { progress: (_: number) => {}, end: () => {}, fail: (_: Error) => {} };
  // Looks use up the offers in order; after the last, the feed names the running version, which
  // isn't newer.
  const updates = {
    look: vi.fn(async () => ({ files: [], ...(offers.shift() ?? { version: '1.2.3' }) })),
    fetch: (_: unknown, onProgress: (share: number) => void) =>
      new Promise<void>((end, fail) => Object.assign(download, { end, fail, progress: onProgress })),
    install: vi.fn(),
    restart: vi.fn(),
  };
  const guards = { isRendering: vi.fn(() => false), capturesSaved: vi.fn(async () => {}), quit: vi.fn() };
  const updater = createUpdater(updates, guards);
  const settle = () => vi.advanceTimersByTimeAsync(0);
  // Not awaited: `start` ends only once the first download has, and the test decides when that is.
  updater.start();
  await settle();
  return { updater, updates, guards, download, settle, status: getUpdateStatus };
}

test('an update comes in the background, and is installed when Strovia closes', async () => {
  const { updater, updates, guards, download, settle, status } = await updaterFor([{ version: '1.3.0' }]);
  for (const share of [0.5, 0.503, 0.999]) download.progress(share);
  // The 0 is pushed when the download starts. Shares are rounded down, so 0.503 gives 50 again and
  // pushes nothing, and 0.999 gives 99.
  expect(pushed.mock.calls.map(([, { percent }]) => percent)).toEqual([0, 50, 99]);
  expect(await updater.restart()).toBe(false);
  download.end();
  await settle();
  expect(status()).toEqual({ state: 'ready', version: '1.3.0', required: false });

  guards.isRendering.mockReturnValue(true);
  expect(await updater.restart()).toBe(false);
  guards.isRendering.mockReturnValue(false);
  // A failed save also ends the restart attempt; otherwise the next call would be refused as
  // already under way.
  guards.capturesSaved.mockRejectedValueOnce(new Error('disk'));
  expect(await updater.restart()).toBe(false);
  expect(guards.quit).not.toHaveBeenCalled();
  // The second call is refused because the first restart is still under way.
  expect([await updater.restart(), await updater.restart()]).toEqual([true, false]);
  expect(guards.quit).toHaveBeenCalledOnce();

  updater.keepCurrentVersion();
  updater.installAtQuit();
  // Staying takes back the restart but not the update: it is still installed at quit, and the
  // application isn't started again.
  expect([updates.install.mock.calls.length, updates.restart.mock.calls.length]).toEqual([1, 0]);
});

test('an update that has come is installed while a newer one is on its way, or has failed', async () => {
  const { updater, updates, download, settle, status } = await updaterFor([{ version: '1.3.0' }, { version: '1.4.0' }]);
  updater.installAtQuit();
  expect(updates.install).not.toHaveBeenCalled();
  download.end();
  // An hour brings the second check, which finds 1.4.0.
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(status()).toMatchObject({ state: 'downloading', version: '1.4.0' });
  updater.installAtQuit();
  expect(updates.install).toHaveBeenCalledOnce();
  download.fail(new Error('reset'));
  await settle();
  // The failed 1.4.0 falls back to the version that had already arrived.
  expect(status()).toEqual({ state: 'ready', version: '1.3.0', required: false });
});

test('a required update restarts by itself, unless the user keeps the window', async () => {
  const { updater, updates, guards, download, settle, status } = await updaterFor([
    { version: '1.3.0', requiredVersion: '1.2.4' },
  ]);
  // 1.2.4 is above the running 1.2.3 and not above the offered 1.3.0, so the update is required.
  expect(status()).toMatchObject({ required: true });
  // A required restart is forced, so a running render doesn't hold it back.
  guards.isRendering.mockReturnValue(true);
  download.end();
  await settle();
  expect(guards.quit).toHaveBeenCalledOnce();
  updater.installAtQuit();
  expect(updates.restart).toHaveBeenCalledOnce();
  updater.keepCurrentVersion();
  expect(status()).toEqual({ state: 'ready', version: '1.3.0', required: false });
});

test('a required download that stands still lets the user in, and a later one never keeps them out', async () => {
  const offer = { version: '1.3.0', requiredVersion: '1.3.0' };
  const { download, settle, status } = await updaterFor([offer, offer]);
  await vi.advanceTimersByTimeAsync(29_000);
  // Progress restarts the 30-second wait even when the percentage stays at 0. At 58 seconds only
  // 29 have passed since then; one more second ends the wait.
  download.progress(0);
  await vi.advanceTimersByTimeAsync(29_000);
  expect(status()).toMatchObject({ required: true });
  await vi.advanceTimersByTimeAsync(1000);
  expect(status()).toMatchObject({ state: 'downloading', required: false });

  download.fail(Object.assign(new Error('reset'), { code: 'ECONNRESET' }));
  await settle();
  expect(status()).toEqual({ state: 'none' });
  const failure = { version: '1.3.0', required: false, reason: 'connection', code: 'econnreset' };
  expect(trackUsageOnce).toHaveBeenCalledWith('update_failed 1.3.0 connection', 'update_failed', failure);
  // The same offer comes again, but only the first check can make a download required.
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(status()).toMatchObject({ state: 'downloading', required: false });
});

test.each([
  ['1.2.10', '1.2.9', 1],
  ['1.2.3', '1.2.3', 0],
  ['1.2', '1.2.3', null],
  ['1.2.3-beta', '1.2.3', null],
])('%s against %s', (a, b, order) => {
  const compared = compareVersions(a, b);
  // The `&&` lets null and 0 through unchanged; other differences are reduced to their sign.
  expect(compared && Math.sign(compared)).toBe(order);
});

// In the third case the offer, 1.2.9, is itself below the required 1.3.0, so installing it
// wouldn't help.
test.each([
  ['1.3.0', '1.2.4', true],
  ['1.3.0', '1.2.3', false],
  ['1.2.9', '1.3.0', false],
  ['1.3.0', undefined, false],
])('with 1.2.3 running, %s is required by %s: %s', (version, requiredVersion, required) => {
  expect(requiresUpdate('1.2.3', { version, requiredVersion })).toBe(required);
});
