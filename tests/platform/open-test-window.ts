import { execFileSync } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { vi } from 'vitest';
import type { AnswerRequest, WindowPlace } from '../../src/platform/app-window.ts';
import { startShell } from '../../src/platform/shell.ts';
import { openVirtualScreen } from '../virtual-screen.ts';

export const ORIGIN = 'https://app.platform.invalid';
export const PLACE: WindowPlace = {
  bounds: { x: 100, y: 100, width: 900, height: 600 },
  state: 'normal',
  maximized: false,
};

/** Opens the page beside this file in a real window on a screen of its own. */
export async function openTestWindow() {
  const screen = await openVirtualScreen();
  vi.stubEnv('DISPLAY', screen.display);
  const folder = await mkdtemp(join(tmpdir(), 'platform-'));
  await build({
    configFile: false,
    logLevel: 'error',
    build: {
      outDir: join(folder, 'start'),
      emptyOutDir: true,
      rolldownOptions: {
        input: join(import.meta.dirname, 'start-script.ts'),
        output: { format: 'iife', entryFileNames: 'start.js' },
      },
    },
  });

  const answer = vi.fn<AnswerRequest>();
  const mayLeave = vi.fn<() => Promise<boolean>>();
  const openLink = vi.fn<(address: string) => void>();
  const profileFolder = join(folder, 'profile');
  const shell = await startShell({
    name: 'Test',
    windowClass: 'platform-test',
    background: '#18181b',
    origin: ORIGIN,
    pageFolder: join(import.meta.dirname, 'page'),
    startScript: await readFile(join(folder, 'start', 'start.js'), 'utf8'),
    profileFolder,
    cacheFolder: join(folder, 'cache'),
    cacheBytes: 1e7,
    contentPolicy: { 'connect-src': 'http://127.0.0.1:*' },
    languages: ['en'],
    openLink,
    debugPort: 0,
  });
  const window = await shell.openWindow({
    place: () => PLACE,
    minimumSize: { width: 500, height: 400 },
    answer,
    mayLeave,
  });
  const ready = new Promise<void>((resolve) => window.on('ready', () => resolve()));
  await window.load('/home');
  await ready;

  return {
    shell,
    window,
    answer,
    mayLeave,
    openLink,
    folder,
    profileFolder,
    /** Acts as the user at the keyboard and mouse. */
    xdotool: (...args: string[]) =>
      execFileSync('xdotool', args, { encoding: 'utf8', env: { ...process.env, DISPLAY: screen.display } }),
    close: async () => {
      await shell.stop();
      screen.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}
