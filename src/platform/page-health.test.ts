/*
 * Checks `watchHealth` on a fake page whose clock only moves through `pass`. The fake keeps the
 * handlers that `watchHealth` registers, so that a test can answer or crash on demand, and notes
 * pings and reports in one list, in order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Page } from './open-page.ts';
import { watchHealth } from './page-health.ts';

// Must come before `watchHealth` starts its interval, or `pass` would not move it.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function watchedPage() {
  // Both are replaced while `watchHealth` registers its handlers.
  let answer = () => {};
  let crash = (_: object) => {};
  const heard: string[] = [];
  const page = {
    id: 'page',
    closed: new Promise(() => {}),
    browser: { on: (_: string, listener: typeof crash) => (crash = listener) },
    link: {
      isOpen: () => true,
      onOpen: () => {},
      tell: () => heard.push('ping'),
      handle: (_: string, handler: () => void) => (answer = handler),
    },
  } as unknown as Page;
  let shown = true;
  const isStuck = watchHealth(page, () => shown, {
    crashed: ({ reason }) => heard.push(reason),
    hanging: () => heard.push('hanging'),
    answering: () => heard.push('answering'),
  });
  return {
    heard,
    isStuck,
    answer: () => answer(),
    crash: () => crash({ targetId: 'page', status: 'crashed', errorCode: 5 }),
    hide: () => (shown = false),
    pass: (seconds: number) => vi.advanceTimersByTime(seconds * 1000),
  };
}

test('a page hangs when it leaves a question open for long, and is told once a minute', () => {
  // Ticks at 5 and 10 seconds leave two misses, one short of hanging; the answer resets them.
  const page = watchedPage();
  page.pass(12);
  page.answer();
  expect(page.heard).toEqual(['ping']);

  // Ticks at 15, 20 and 25 seconds: the first pings, the third miss reports. Twelve more make 15,
  // and 15 % 12 is 3 again.
  page.pass(16);
  expect([page.heard, page.isStuck()]).toEqual([['ping', 'ping', 'hanging'], true]);
  page.pass(60);
  expect(page.heard.filter((word) => word === 'hanging')).toHaveLength(2);
  page.answer();
  expect([page.heard.at(-1), page.isStuck()]).toEqual(['answering', false]);
});

test('a crashed page and a hidden one don’t count as hanging', () => {
  const crashed = watchedPage();
  crashed.crash();
  crashed.pass(60);
  expect([crashed.heard, crashed.isStuck()]).toEqual([['crashed'], true]);

  const hidden = watchedPage();
  hidden.hide();
  hidden.pass(60);
  expect(hidden.heard).toEqual([]);
});
