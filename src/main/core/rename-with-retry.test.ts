import { afterEach, expect, test, vi } from 'vitest';
import { renameWithRetry } from './rename-with-retry.ts';

const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});

afterEach(() => {
  vi.useRealTimers();
  warn.mockClear();
});

test.each([
  ['win32', 'EBUSY', Number.POSITIVE_INFINITY, 12, '[json-file] /a stayed locked (EBUSY) for 4350 ms'],
  ['win32', 'EBUSY', 2, 3, '[json-file] /a was locked; saved after 30 ms'],
  ['win32', 'ENOENT', Number.POSITIVE_INFINITY, 1, null],
  ['linux', 'EBUSY', Number.POSITIVE_INFINITY, 1, null],
] as const)(
  'on %s a rename refused with %s %d times is tried %d times',
  async (platform, code, refusals, tries, line) => {
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    const move = vi.fn(async () => {
      if (move.mock.calls.length <= refusals) throw Object.assign(new Error(code), { code });
    });
    const outcome = Promise.allSettled([renameWithRetry('/a.tmp', '/a', platform, move)]);
    await vi.runAllTimersAsync();
    expect((await outcome)[0].status).toBe(refusals < tries ? 'fulfilled' : 'rejected');
    expect(move).toHaveBeenCalledTimes(tries);
    expect(warn.mock.calls.map((words) => words.join(' '))).toEqual(line ? [line] : []);
  },
);
