import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import type { HighlightsState } from '../src/shared/highlights/highlights-state.ts';
import { HEARING, placeModels } from './hearing/spoken.ts';
import { freshUserData, startStrovia } from './strovia.ts';
import { SHOUT_AT, sharedSpokenFilm } from './vod-site/spoken-film.ts';
import { startVodSite, type VodSite } from './vod-site/vod-site.ts';

declare global {
  interface Window {
    told?: HighlightsState[];
  }
}

let site: VodSite;
afterAll(() => site.close());

const LINK = 'https://www.twitch.tv/videos/1';

test('a past broadcast becomes a list of its loud places, with what was said there', async () => {
  const userData = await freshUserData();
  await placeModels(userData);
  site = await startVodSite(userData);
  site.add(LINK, { films: [await sharedSpokenFilm()], seconds: 120, facts: { uploader: 'Luna' } });
  const env = { ...site.env, STROVIA_SIGN_IN: 'luna', STROVIA_WHISPER: HEARING };
  const { page } = await startStrovia({ userData, env });
  const opened = await page.evaluate((link) => strovia.resolveLink(link), LINK);
  if (!opened.ok || opened.action !== 'vod') throw new Error(JSON.stringify(opened));
  const { vodId } = opened;
  await page.evaluate(() => {
    window.told = [];
    strovia.onVodHighlights(({ state }) => window.told?.push(state));
  });
  const told = () => page.evaluate(() => window.told ?? []);
  const phase = async () => (await told()).at(-1)?.phase;

  await page.evaluate((id) => strovia.vodHighlights(id), vodId);
  await expect.poll(phase).toBe('ready');
  await page.evaluate((id) => strovia.findVodHighlights(id), vodId);
  await expect.poll(phase).toBe('processing');
  expect(await page.evaluate((id) => strovia.stopVodHighlights(id), vodId)).toMatchObject({ phase: 'stopped' });
  expect(await page.evaluate((id) => strovia.vodHighlights(id), vodId)).toMatchObject({ phase: 'stopped' });
  await page.evaluate((id) => strovia.findVodHighlights(id), vodId);
  await expect.poll(phase).toBe('done');

  const states = await told();
  const list = states.at(-1);
  if (list?.phase !== 'done') throw new Error('no list');
  expect(list.highlights).toHaveLength(2);
  for (const [minute, { start, end }] of list.highlights.entries()) {
    expect(start).toBeLessThan(60 * minute + SHOUT_AT);
    expect(end).toBeGreaterThan(60 * minute + SHOUT_AT);
  }
  const progress = states.flatMap((state) => (state.phase === 'processing' && !state.captions ? [state.progress] : []));
  expect(progress).toEqual(progress.toSorted((one, other) => one - other));
  const captions = await page.evaluate((id) => strovia.vodCaptions(id), vodId);
  expect(captions).toEqual(
    Array(2).fill(
      expect.objectContaining({ status: 'done', texts: [expect.stringMatching(/\b(the|we|to|and|is)\b/i)] }),
    ),
  );
  const leftOver = async () => (await readdir(join(userData, 'tmp'))).filter((name) => name.startsWith('highlights-'));
  await expect.poll(leftOver).toEqual([]);

  await page.evaluate(() => strovia.signOut());
  await expect.poll(phase).toBe('off');
});
