import { spawn } from 'node:child_process';
import { dirname } from 'node:path';
import { pathToFileURL } from 'node:url';
import { messageBus } from './message-bus.ts';
import type { Command } from './run-program.ts';

/** Opens a file, given by its absolute path, with the program that the user chose for its kind. */
export const openFile = (path: string): void => start(openCommand(path));

/** Shows a file, selected, in the file manager. */
export async function showFile(path: string): Promise<void> {
  if (process.platform === 'darwin') return start(['/usr/bin/open', '-R', path]);
  if (process.platform === 'win32') return start(['explorer.exe', `/select,"${path}"`], true);
  try {
    const bus = await messageBus('session');
    await bus.call({
      destination: 'org.freedesktop.FileManager1',
      path: '/org/freedesktop/FileManager1',
      interface: 'org.freedesktop.FileManager1',
      member: 'ShowItems',
      signature: 'ass',
      body: [[pathToFileURL(path).href], ''],
    });
  } catch {
    start(openCommand(dirname(path)));
  }
}

/** `target` is an address with its scheme or an absolute path: never an option of the program. */
export function openCommand(target: string, platform: string = process.platform): Command {
  if (platform === 'darwin') return ['/usr/bin/open', target];
  // `start` and Explorer read more into an address than is there: "&", "^", "," and the like.
  if (platform === 'win32') return ['rundll32.exe', 'url.dll,FileProtocolHandler', target];
  return ['xdg-open', target];
}

function start([program, ...args]: Command, verbatim = false) {
  const child = spawn(program, args, { detached: true, stdio: 'ignore', windowsVerbatimArguments: verbatim });
  child.on('error', (error) => console.warn(`[desktop] couldn't start ${program}:`, error));
  child.unref();
}
