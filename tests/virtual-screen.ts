import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';

/** A screen with a window manager for one test file alone: windows of other tests would take the focus away. */
export async function openVirtualScreen(size = '1600x1000'): Promise<{ display: string; close: () => void }> {
  const server = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', `${size}x24`, '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  // A whole line: the number may come digit by digit.
  const [number] = await once(createInterface(server.stdio[3] as Readable), 'line');
  const display = `:${number}`;
  const manager = spawn('openbox', { stdio: 'ignore', env: { ...process.env, DISPLAY: display } });
  const close = () => {
    manager.kill();
    server.kill();
  };
  process.once('exit', close);
  return { display, close };
}
