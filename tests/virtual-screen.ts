import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { setTimeout as sleep } from 'node:timers/promises';

/** A screen with a window manager for one test file alone: windows of other tests would take the focus away. */
export async function openVirtualScreen(size = '1600x1000'): Promise<{ display: string; close: () => void }> {
  const server = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', `${size}x24`, '-nolisten', 'tcp', '-noreset'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  // A whole line: the number may come digit by digit.
  const [number] = await once(createInterface(server.stdio[3] as Readable), 'line');
  const display = `:${number}`;
  const env = { ...process.env, DISPLAY: display };
  // The first made key changes the screen's keyboard, and the window manager would miss the next ones over that.
  spawnSync('xdotool', ['key', 'shift'], { env });
  const manager = spawn('openbox', { stdio: 'ignore', env });
  // A window that opens while it still starts is never managed: it has no title, no other state and no keyboard.
  while (manager.exitCode === null && spawnSync('xdotool', ['get_desktop'], { env }).status !== 0) await sleep(20);
  const close = () => {
    process.off('exit', close);
    manager.kill();
    server.kill();
  };
  process.once('exit', close);
  return { display, close };
}
