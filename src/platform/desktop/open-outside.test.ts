import { chmod, mkdtemp, readFile, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { openInBrowser } from './open-in-browser.ts';
import { openFile, showFile } from './open-outside.ts';
import { startStandInBus } from './stand-in-bus.ts';

afterEach(() => vi.unstubAllEnvs());

/** A program of that name that writes down what it was asked to open. */
async function recordOpened(program = 'xdg-open') {
  const folder = await mkdtemp(join(tmpdir(), 'open-'));
  const log = join(folder, 'log');
  await writeFile(log, '');
  await writeFile(join(folder, program), `#!/bin/sh\necho "$*" >> ${log}\n`);
  await chmod(join(folder, program), 0o755);
  vi.stubEnv('PATH', folder);
  return (lines: string[]) =>
    vi.waitFor(async () => expect((await readFile(log, 'utf8')).split('\n').slice(0, -1).sort()).toEqual(lines.sort()));
}

test('opens web addresses and files, and nothing that only looks like an address', async () => {
  const opened = await recordOpened();
  for (const address of [
    'http://127.0.0.1:8080/',
    'file:///etc/passwd',
    '--help',
    'javascript:1',
    'https://b.example/?x=1&y= 2',
  ]) {
    openInBrowser(address, '/profile');
  }
  openFile('/videos/my clip.mp4');
  await opened(['http://127.0.0.1:8080/', 'https://b.example/?x=1&y=%202', '/videos/my clip.mp4']);
});

test('opens a web address in the browser that there is, when the user has chosen none', async () => {
  const opened = await recordOpened('chromium');
  openInBrowser('https://a.example/', '/profile');
  await opened([expect.stringMatching(/^--user-data-dir=\/profile .* https:\/\/a\.example\/$/)]);
});

test('shows a file in the file manager, or its folder where the manager does not take part', async () => {
  const bus = await startStandInBus();
  const opened = await recordOpened();
  const shown: unknown[] = [];
  await showFile('/videos/first.mp4');
  await opened(['/videos']);
  await bus.serve('org.freedesktop.FileManager1', (call) => {
    shown.push(call.body[0]);
    return [''];
  });
  await showFile('/videos/my clip.mp4');
  expect(shown).toEqual([['file:///videos/my%20clip.mp4']]);
  await bus.stop();
});
