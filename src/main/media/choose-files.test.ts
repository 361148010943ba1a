import { beforeEach, expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import type { FileRoads } from '../../platform/desktop/choose-files.ts';
import { PortalError } from '../../platform/desktop/file-portal.ts';

const ask = vi.hoisted(() => vi.fn());
vi.mock('../../platform/desktop/choose-files.ts', () => ({ chooseFiles: ask }));
const [trackUsage, trackUsageOnce] = vi.hoisted(() => [vi.fn(), vi.fn()]);
vi.mock('../reports/track-usage.ts', () => ({ trackUsage, trackUsageOnce }));

const { chooseFiles } = await import('./choose-files.ts');

const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
const bringToFront = vi.fn(async () => {});
const window = { focused: false, closed: false, place: { state: 'normal' }, bringToFront } as unknown as AppWindow;
const answerAfter = (ms: number, answer: object) => async () => {
  await new Promise((resolve) => setTimeout(resolve, ms));
  return { paths: [], via: 'portal', replaced: false, ...answer };
};

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  vi.stubEnv('XDG_CURRENT_DESKTOP', 'GNOME; "classic"');
  vi.stubEnv('XDG_SESSION_TYPE', '');
});

test.each([
  ['cancelled at once', 900, {}, 1],
  ['cancelled by a person', 2000, {}, 0],
  ['answered', 900, { paths: ['/a'] }, 0],
  ['replaced by another', 900, { replaced: true }, 0],
])('a picker that is %s', async (_, ms, answer, reports) => {
  ask.mockImplementationOnce(answerAfter(ms, answer));
  const paths = chooseFiles(window, 'new-clip', { pick: 'files' });
  await vi.runAllTimersAsync();
  await paths;
  expect(trackUsage).toHaveBeenCalledTimes(reports);
  expect(warn).toHaveBeenCalledTimes(reports);
  expect(bringToFront).toHaveBeenCalledTimes('replaced' in answer ? 0 : 1);
});

test('tells why the desktop had no dialog, and leaves the window behind another picker', async () => {
  ask.mockImplementation(async (_: unknown, roads: FileRoads) => {
    roads.onPortalFailure?.(new PortalError('no-bus'));
    roads.onPortalFailure?.(new PortalError('failed', 'org.Broken'));
    return answerAfter(1500, { via: 'system' })();
  });
  void chooseFiles(window, 'folder', { pick: 'folder' });
  await vi.advanceTimersByTimeAsync(1400);
  void chooseFiles(window, 'folder', { pick: 'folder' });
  await vi.advanceTimersByTimeAsync(1000);
  expect(bringToFront).not.toHaveBeenCalled();
  await vi.runAllTimersAsync();
  expect(bringToFront).toHaveBeenCalledOnce();

  const props = { picker: 'folder', reason: 'failed', error: 'org.Broken', desktop: 'GNOMEclassic', session: null };
  expect(trackUsageOnce).toHaveBeenCalledWith('file_picker_fallback failed', 'file_picker_fallback', props);
  expect(warn.mock.calls).toEqual(Array(2).fill(['[files] folder:', 'file chooser portal: failed (org.Broken)']));
});
