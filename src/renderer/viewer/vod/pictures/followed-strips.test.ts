import { expect, test, vi } from 'vitest';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import { followedStrips } from './followed-strips.ts';

test('the stretch that shows by now gets its pictures, also when another one was still being asked for', async () => {
  const asked: number[] = [];
  const strip = { interval: 1, columns: 10, width: 160, height: 90, sheets: ['sheet'] };
  vi.stubGlobal('strovia', {
    vodStrip: async (_: VodId, from: number, to: number) => {
      asked.push(from);
      return from === 970 ? null : { ...strip, start: from, count: to - from };
    },
  });
  const strips = followedStrips('vod' as VodId, 'twitch:1' as HighlightsKey);
  const first = strips.want(100, 130, 3600);
  void strips.want(500, 530, 3600);
  void strips.want(1000, 1030, 3600);
  await first;
  expect(asked).toEqual([70, 970]);
  expect(strips.shown.current()).toHaveLength(1);
  // What is there, or won't come, isn't asked for again.
  await strips.want(100, 140, 3600);
  await strips.want(1000, 1030, 3600);
  expect(asked).toEqual([70, 970]);
});
