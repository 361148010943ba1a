import { mkdtempSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeAll, expect, onTestFinished, test } from 'vitest';
import { type AccountService, startAccountService } from '../service/server.ts';
import { startStandInDiscord } from '../src/main/presence/stand-in-discord.ts';
import { MEASURE_FRAME_RATE } from '../src/platform/frame-rate.ts';
import { freshUserData, startStrovia } from './strovia.ts';

let service: AccountService;
beforeAll(async () => {
  service = await startAccountService(mkdtempSync(join(tmpdir(), 'service-')));
  return service.stop;
});

interface Batch {
  readonly batch: { readonly event: string; readonly properties: Record<string, unknown> }[];
}
const events = () => (service.reports.usage as Batch[]).flatMap(({ batch }) => batch);
const named = (name: string) => events().filter(({ event }) => event === name);

test('the relay hears how Strovia started, ran and failed, and nothing about its user', async () => {
  const env = {
    STROVIA_TELEMETRY: 'on',
    STROVIA_RELAY: service.address,
    STROVIA_SIGN_IN: 'ana',
    STROVIA_UI_SAMPLE_MS: '200',
  };
  const { page, stop, userData, log } = await startStrovia({ env });
  onTestFinished(async () => {
    await stop();
  });
  await page.evaluate(async () => {
    const visit = { visit: 'visit-01', back: false };
    await strovia.reportVod('vod', { name: 'vod_started', seconds: 2, ...visit });
    await strovia.reportPasteRefused('/home/ana/film.mp4');
    setTimeout(() => {
      throw new Error('the page broke on /home/ana/film.mp4');
    });
  });
  await expect.poll(() => service.reports.crashes.length).toBe(1);
  expect(log()).toContain('[page] a failure that nobody handled');
  const report = await page.evaluate(() => strovia.supportReport());
  expect(report.code).toMatch(/^SV-[0-9A-F]{6}$/);
  expect(service.reports.crashes.at(-1)).toContain('a failure that nobody handled');

  // Strovia measures the same since its first look at the window, and so is done before. That look may have been too early.
  for (let looks = 0; looks < 3; looks += 1) await page.evaluate(MEASURE_FRAME_RATE);
  await stop();
  await expect.poll(() => named('vod_left')).toMatchObject([{ properties: { to: 'quit' } }]);
  expect(named('app_started')).toMatchObject([{ properties: { lastExit: 'clean', platform: process.platform } }]);
  expect(named('link_paste_refused')).toHaveLength(1);
  const [smoothness] = named('ui_performance');
  expect(smoothness?.properties.screen).toBe('home');
  expect(smoothness?.properties.refresh_hz).toBeGreaterThan(10);
  expect(smoothness?.properties.window_memory_max_mb).toBeGreaterThan(20);
  const sent = JSON.stringify(service.reports);
  for (const secret of ['film.mp4', userData, process.cwd(), `${homedir()}/`]) expect(sent).not.toContain(secret);
});

test('nothing leaves a Strovia whose user has switched that off', async () => {
  const userData = await freshUserData();
  writeFileSync(join(userData, 'settings.json'), JSON.stringify({ version: 3, analytics: false, crashReports: false }));
  service.reports.usage.length = 0;
  service.reports.crashes.length = 0;
  const env = { STROVIA_TELEMETRY: 'on', STROVIA_RELAY: service.address, STROVIA_SIGN_IN: 'ana' };
  const { page, stop } = await startStrovia({ env, userData });
  await page.evaluate(async () => {
    reportError(new Error('broken'));
    await strovia.reportPasteRefused('no link');
  });
  await stop();
  expect(service.reports).toEqual({ usage: [], crashes: [] });
});

test('without any relay a support code still leads to its report', async () => {
  const { page, userData } = await startStrovia();
  const { code, summary } = await page.evaluate(() => strovia.supportReport());
  const folder = join(userData, 'account-service', 'crash-reports');
  const [report = '', ...more] = readdirSync(folder);
  expect([report.slice(26, 32).toUpperCase(), more]).toEqual([code.slice(3), []]);
  expect(readFileSync(join(folder, report), 'utf8')).toContain(JSON.stringify(summary));
});

test('a Discord client on this computer shows what the user is doing', async () => {
  const discord = await startStandInDiscord();
  onTestFinished(discord.stop);
  const env = { XDG_RUNTIME_DIR: discord.runtime, STROVIA_DISCORD_APPLICATION: '1234567890123456789' };
  const { page, stop } = await startStrovia({ env });
  await expect.poll(() => discord.shown.at(-1)).toMatchObject({ details: 'Creating clips' });
  // The page reports its own scene when it first draws.
  await page.getByRole('main').waitFor();
  await page.evaluate(() => strovia.reportPresence({ kind: 'watching', streams: 3 }));
  await expect.poll(() => discord.shown.at(-1)).toMatchObject({ details: 'Watching 3 streams' });
  await stop();
  expect(discord.connections()).toBe(0);
});
