/*
 * Starts an account service, signs in from this process, stores 1,000 streamers and 200 templates
 * and syncs them. It then prints how long a sync without news blocks the event loop, and how soon
 * a second app with the same sign-in has everything. Both sides learn the service's address and
 * key through environment variables.
 */
import { monitorEventLoopDelay } from 'node:perf_hooks';
import { startAccountService } from '../service/server.ts';
import { emptyAccounts } from '../src/shared/accounts/accounts-document.ts';
import { sampleItem, sampleTemplate } from '../src/shared/templates/samples.ts';
import { cleanUp, freshUserData, startStrovia } from '../tests/strovia.ts';
import { print } from './print-figure.ts';

/** Times the sync of an account with 1,000 streamers and 200 templates: npm run bench:sync. */

const userData = await freshUserData();
const service = await startAccountService(await freshUserData());
const env = { STROVIA_API_URL: service.address, STROVIA_ACCESS_PUBLIC_KEY: service.accessKey };
// Must come before the imports below, so that the app's modules find these values even if they
// read them while loading.
Object.assign(process.env, { ...env, STROVIA_USER_DATA: userData, STROVIA_STARTER_TEMPLATE: 'off' });

const accounts = await import('../src/main/accounts/accounts-store.ts');
const settings = await import('../src/main/core/settings.ts');
const templates = await import('../src/main/templates/template-store.ts');
const { signInAs } = await import('../src/main/sign-in/sign-in-as.ts');
const { runSync } = await import('../src/main/sync/run-sync.ts');
const { loadSyncState } = await import('../src/main/sync/sync-state.ts');

const texts = Array.from({ length: 5 }, (_, place) =>
  sampleItem({ text: `Text ${place}`, x: 50, y: place * 10, size: 21 }),
);
const streamers = Array.from({ length: 1000 }, (_, place) => {
  const channel = `streamer_${place}`;
  return { id: channel, platform: 'twitch' as const, channel, name: channel, favourite: false };
});

try {
  await accounts.loadAccounts(userData);
  await settings.loadSettings(`${userData}/settings.json`, userData);
  await Promise.all([templates.loadTemplates(), loadSyncState()]);
  await signInAs('ana');
  await accounts.commitAccounts({ ...emptyAccounts(), streamers });
  await templates.saveTemplates({
    version: 1,
    templates: Array.from({ length: 200 }, (_, place) => sampleTemplate({ id: `look-${place}`, texts })),
  });
  // Runs ahead of the measuring, so that sending the new lists does not count in the figures
  // below.
  await runSync();
  await runSync();

  const held: number[] = [];
  for (let run = 0; run < 20; run += 1) {
    // A new monitor for each run, so that its maximum belongs to that run alone.
    const delay = monitorEventLoopDelay({ resolution: 1 });
    delay.enable();
    await runSync();
    // The monitor notices a block only when its own timer fires late, so it gets a few
    // milliseconds to see one that lasted until the end of the run.
    await new Promise((resolve) => setTimeout(resolve, 5));
    delay.disable();
    // The monitor counts in nanoseconds: 12,000,000 become 12 ms.
    held.push(delay.max / 1e6);
  }
  const median = held.toSorted((one, other) => one - other)[10] ?? 0;
  print('a run with nothing new holds the main process for', median, 'ms', 'at most 50');

  const { page } = await startStrovia({ env: { ...env, STROVIA_SIGN_IN: 'ana' } });
  // The clock starts when the app is already up, so its launch is not part of the figure.
  const began = performance.now();
  const isThere = () =>
    page.evaluate(
      async () => (await strovia.getAccounts()).streamers.length + (await strovia.listTemplates()).templates.length,
    );
  // 1,000 streamers and 200 templates make 1,200. Asking again after 20 ms each time can add about
  // that much to the result.
  while ((await isThere()) < 1200) await new Promise((resolve) => setTimeout(resolve, 20));
  print('a second computer shows everything after', (performance.now() - began) / 1000, 's', 'at most 3');
} finally {
  await cleanUp();
  await service.stop();
}
process.exit();
