import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { freshUserData, runMain, startStrovia, testScreen } from './strovia.ts';

test('the language chosen before sign-in outlives a kill, and nothing else can be changed yet', async () => {
  const first = await startStrovia();
  const refused = await first.page.evaluate(async () => {
    await strovia.updateSettings({ language: 'tr' });
    return strovia.updateSettings({ theme: 'mono' }).catch((error: Error) => error.message);
  });
  expect(refused).toMatch(/giriş/);
  await first.kill();

  const { page } = await startStrovia({ userData: first.userData });
  expect(await page.evaluate(() => strovia.getSettings())).toMatchObject({ language: 'tr', theme: 'studio' });
});

test('a second start ends by itself and brings the window forward, unless a link asks for nothing', async () => {
  const { onScreen, env } = await startStrovia();
  const shown = () => onScreen('xdotool', 'search', '--onlyvisible', '--class', 'strovia').catch(() => null);
  const window = (await shown()) ?? '';
  await onScreen('xdotool', 'windowminimize', '--sync', window);

  expect(await runMain(['strovia://settings'], env).ended).toBe(0);
  expect(await shown()).toBeNull();
  expect(await runMain([], env).ended).toBe(0);
  await vi.waitFor(async () => expect(await shown()).toBe(window));
  expect(await onScreen('xdotool', 'getactivewindow')).toBe(window);
});

test('nobody but the page itself reaches the main process', async () => {
  const { page } = await startStrovia();
  const [socket] = await Promise.all([page.waitForEvent('websocket'), page.reload()]);
  const address = socket.url();
  const origin = 'https://app.strovia.invalid';
  const reaches = (url: string, headers: Record<string, string>) =>
    new Promise<boolean>((resolve) => {
      const attempt = new WebSocket(url, { headers });
      attempt.on('open', () => resolve(true)).on('error', () => resolve(false));
    });
  expect(await reaches(address, { Origin: 'https://example.com' })).toBe(false);
  expect(await reaches(address, {})).toBe(false);
  expect(await reaches(address, { Origin: origin, Host: 'example.com' })).toBe(false);
  expect(await reaches(new URL('/', address).href, { Origin: origin })).toBe(false);
});

test('the window comes back where it was, and in sight when the screen has shrunk', async () => {
  const userData = await freshUserData();
  const placeOf = () => JSON.parse(readFileSync(join(userData, 'window.json'), 'utf8')).bounds;
  const screen = await testScreen();
  const first = await startStrovia({ userData, screen });
  const window = await first.onScreen('xdotool', 'search', '--onlyvisible', '--class', 'strovia');
  await first.onScreen(
    'xdotool',
    'windowsize',
    '--sync',
    window,
    '900',
    '700',
    'windowmove',
    '--sync',
    window,
    '650',
    '250',
  );
  await vi.waitFor(() => expect(placeOf()).toMatchObject({ width: 900, height: 700 }));
  const left = placeOf();
  expect(await first.stop()).toBe(0);

  expect(await (await startStrovia({ userData, screen })).stop()).toBe(0);
  expect(placeOf()).toEqual(left);

  await (await startStrovia({ userData, screen: await testScreen('1024x768') })).stop();
  const { x, y, width, height } = placeOf();
  expect({ width, height }).toEqual({ width: 900, height: 700 });
  expect(x + width).toBeLessThanOrEqual(1024);
  expect(y + height).toBeLessThanOrEqual(768);
});

test('a document that cannot be read ends the start with its name, and stays as it is', async () => {
  const userData = await freshUserData();
  const unreadable = join(userData, 'accounts.json');
  mkdirSync(unreadable);
  const env = { ...process.env, DISPLAY: (await testScreen()).display, STROVIA_USER_DATA: userData };
  const { log, ended } = runMain([], env);
  spawnSync('xdotool', ['search', '--sync', '--onlyvisible', '--class', 'strovia'], { env, timeout: 20_000 });
  const answer = setInterval(() => spawnSync('xdotool', ['key', 'Return'], { env }), 200);
  expect(await ended).toBe(1);
  clearInterval(answer);
  expect(log()).toContain(unreadable);
  expect(statSync(unreadable).isDirectory()).toBe(true);
});

test('the form that users install knows no override, and quits cleanly with its window', async () => {
  const built = spawnSync('npx', ['vite', 'build', '--mode', 'shipped', '--logLevel', 'warn'], { encoding: 'utf8' });
  expect(built.status, built.stderr).toBe(0);
  const [home, elsewhere] = [await freshUserData(), await freshUserData()];
  const { display } = await testScreen();
  const env = { ...process.env, DISPLAY: display, XDG_CONFIG_HOME: home };
  const overrides = { STROVIA_USER_DATA: join(elsewhere, 'data'), STROVIA_DEBUG_PORT: '0' };
  const { log, ended } = runMain([], { ...env, ...overrides }, 'dist/shipped/main/main.js');
  const userData = join(home, 'Strovia');

  spawnSync('xdotool', ['search', '--sync', '--onlyvisible', '--class', 'strovia'], { env, timeout: 20_000 });
  expect(existsSync(join(userData, 'running'))).toBe(true);
  expect(existsSync(overrides.STROVIA_USER_DATA)).toBe(false);
  expect(existsSync(join(userData, 'browser', 'DevToolsActivePort'))).toBe(false);
  spawnSync('xdotool', ['key', 'alt+F4'], { env });
  expect(await ended, log()).toBe(0);
  expect(existsSync(join(userData, 'running'))).toBe(false);
});

test('failures that nobody reads any more don’t keep the application from quitting', async () => {
  const { page, stopReading, stop } = await startStrovia();
  stopReading();
  await page.evaluate(async () => {
    for (let count = 0; count < 20; count += 1) reportError(new Error('broken'));
    await strovia.getSettings();
  });
  expect(await stop()).toBe(0);
});
