import type { Streamer } from '../../src/shared/accounts/accounts-document.ts';
import { freshUserData, startStrovia } from '../strovia.ts';
import type { Film } from './film.ts';
import { startLiveSite } from './live-site.ts';

export const ON_AIR = ['luna', 'mirko', 'tessa', 'gregor', 'kira', 'noor'];

/**
 * The id is the channel's name, which lets ON_AIR serve as the group's streamerIds.
 */
const streamerOf = (channel: string): Streamer => ({
  id: channel,
  platform: 'twitch',
  channel,
  name: channel,
  favourite: false,
});

/** The Viewer, with six streamers on air who are the group "Everybody", and as many others as are named. */
export async function openViewer(qualities: Readonly<Record<string, Film>>, others: readonly string[] = []) {
  const site = await startLiveSite(await freshUserData());
  // Delays run from 0 to 4500 ms, so the playlists do not all end at the same segment.
  for (const [place, channel] of ON_AIR.entries()) site.goLive(channel, qualities, { late: place * 900 });
  const run = await startStrovia({
    env: { ...site.env, STROVIA_SIGN_IN: 'ana', STROVIA_LIVE_STATUS: 'on' },
  });
  const { page } = run;
  await page.evaluate(async (lists) => strovia.saveAccounts({ ...(await strovia.getAccounts()), ...lists }), {
    streamers: [...ON_AIR, ...others].map(streamerOf),
    watchGroups: [{ id: 'all', name: 'Everybody', streamerIds: ON_AIR }],
  });
  await page.reload();
  await page.getByRole('link', { name: 'Viewer' }).click();
  return { ...run, site };
}
