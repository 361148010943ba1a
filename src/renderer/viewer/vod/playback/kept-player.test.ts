import { expect, test, vi } from 'vitest';
import { keepPlayer, takeKept } from './kept-player.ts';
import type { VodPlayer } from './vod-player.ts';

test.each([
  ['whoever comes back to the VOD finds its player', 'one', true],
  ['another VOD ends it', 'two', false],
  ['a VOD that is opened anew ends it', null, false],
])('%s', (_, next, isTaken) => {
  const player = { vodId: 'one', rest: () => {}, goOn: () => {}, destroy: vi.fn() };
  keepPlayer(player as unknown as VodPlayer);
  expect(takeKept(next)).toBe(isTaken ? player : undefined);
  expect(player.destroy).toHaveBeenCalledTimes(isTaken ? 0 : 1);
});
