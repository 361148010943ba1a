import { expect, test, vi } from 'vitest';
import type { VodId, VodKey } from '../../../../shared/links/vod-ids.ts';
import { momentsOf } from './vod-moments.ts';

test('a clip keeps the range that it is saved with, also under a hand that still drags its edge', async () => {
  const moments = momentsOf('twitch:1' as VodKey);
  const mark = { title: '', frame: null, picture: null };
  const [first, last] = [moments.add({ ...mark, start: 10, end: 40 }), moments.add({ ...mark, start: 50, end: 80 })];
  const drag = () => {
    for (const id of [first, last]) moments.change(id, { start: 20, end: 60 });
  };
  const captureVod = vi.fn(async (_: VodId, end: number, seconds: number) => {
    drag();
    return { ok: true, path: '/clip.mp4', seconds, clipId: `${end}` };
  });
  vi.stubGlobal('strovia', { captureVod });
  await moments.save('vod' as VodId, () => {});
  drag();
  // The earlier one still waited when its edges were dragged.
  expect(captureVod.mock.calls.map(([, end, seconds]) => [end, seconds])).toEqual([
    [80, 30],
    [60, 40],
  ]);
  const saved = moments.moments.current().map(({ start, end, clipId }) => [start, end, clipId]);
  expect(saved).toEqual([
    [20, 60, '60'],
    [50, 80, '80'],
  ]);
});
