import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { HighlightsKey } from '../../src/shared/links/vod-ids.ts';
import { keptVods, orderFor } from './kept-vods.ts';

test('a part that is damaged by the time the VOD is whole is sent again', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const folder = mkdtempSync(join(tmpdir(), 'vods-'));
  const vods = keptVods(folder);
  const key = 'twitch:7' as HighlightsKey;
  const wanted = { seconds: 7200, growing: false, by: 'ana' };
  let vod = await vods.keep(key, { channel: 'luna', parts: {}, wanted, result: null });
  const send = async (part: number) => {
    await vods.addPart(key, vod, part, { last: part === 1, wordsModel: 'small', words: [], loud: [-30], frames: [] });
    vod = (await vods.read(key)) ?? vod;
    return orderFor(vod).parts;
  };
  expect(await send(0)).toEqual([1]);
  writeFileSync(join(folder, 'twitch-7', 'part-0.json'), '{"last": fal');
  expect(await send(1)).toEqual([0]);
  expect(await send(0)).toEqual([]);
  expect(vod).toMatchObject({ wanted: null, result: { seconds: 7200 } });
});
