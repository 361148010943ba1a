import { chmod, mkdtemp, readFile, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { openFile, openLink, showFile } from './open-outside.ts';
import { startStandInBus } from './stand-in-bus.ts';

afterEach(() => vi.unstubAllEnvs());

/** A program of that name that writes down what it was asked to open. */
async function recordOpened() {
  const folder = await mkdtemp(join(tmpdir(), 'open-'));
  const log = join(folder, 'log');
  await writeFile(log, '');
  await writeFile(join(folder, 'xdg-open'), `#!/bin/sh\necho "$*" >> ${log}\n`);
  await chmod(join(folder, 'xdg-open'), 0o755);
  vi.stubEnv('PATH', folder);
  return (lines: string[]) =>
    vi.waitFor(async () => expect((await readFile(log, 'utf8')).split('\n').slice(0, -1).sort()).toEqual(lines.sort()));
}

test('opens https addresses and files, and nothing that only looks like an address', async () => {
  const opened = await recordOpened();
  for (const address of [
    'http://a.example/',
    'file:///etc/passwd',
    '--help',
    'javascript:1',
    'https://b.example/?x=1&y= 2',
  ]) {
    openLink(address);
  }
  openFile('/videos/my clip.mp4');
  await opened(['https://b.example/?x=1&y=%202', '/videos/my clip.mp4']);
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
