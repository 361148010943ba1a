import { createHash } from 'node:crypto';
import { openSync } from 'node:fs';
import { mkdir, rm, stat } from 'node:fs/promises';
import { connect, createServer, type Server } from 'node:net';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';

export interface InstanceLock {
  release(): Promise<void>;
}

const SOCKET_NAME = 'instance.sock';
/** Some 100 bytes are all that a socket's path may have, a name beside it included; longer ones go by the folder. */
const LONGEST_SOCKET_PATH = 60;
/** A first copy that hangs does not keep a second one waiting for longer. */
const HAND_OVER_MS = 5000;
/** Clearing takes a few milliseconds; whoever takes longer crashed in the middle of it. */
const LONGEST_TURN_MS = 10_000;
const LONGEST_MESSAGE = 1024 * 1024;

/**
 * One copy per folder: the first gets the lock, and hears the arguments of every later one.
 * A later copy gets null once its `args` are handed over. The folder has to exist.
 */
export async function takeInstanceLock(
  folder: string,
  args: readonly string[],
  onSecondStart: (args: string[]) => void,
): Promise<InstanceLock | null> {
  const address = socketAddress(folder);
  for (;;) {
    const server = await listen(address, onSecondStart);
    if (server) return { release: () => new Promise((released) => server.close(() => released())) };
    if (await handOver(address, args)) return null;
    if (process.platform === 'win32') continue;
    if (await clearLeftover(address, args)) return null;
  }
}

/**
 * Removes the socket that a crashed copy left behind. One start at a time and after asking once more, for another start
 * may have put its own there by now: then the arguments are handed to that one, and the answer is true.
 */
async function clearLeftover(address: string, args: readonly string[]): Promise<boolean> {
  const turn = `${address}.clearing`;
  try {
    await mkdir(turn);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
    await setTimeout(20);
    const since = await stat(turn).catch(() => null);
    if (since && Date.now() - since.mtimeMs > LONGEST_TURN_MS) await rm(turn, { recursive: true, force: true });
    return false;
  }
  try {
    if (await handOver(address, args)) return true;
    await rm(address, { force: true });
    return false;
  } finally {
    await rm(turn, { recursive: true, force: true });
  }
}

function socketAddress(folder: string): string {
  if (process.platform === 'win32') {
    return `\\\\.\\pipe\\${createHash('sha256').update(folder.toLowerCase()).digest('hex')}`;
  }
  const path = join(folder, SOCKET_NAME);
  if (process.platform !== 'linux' || Buffer.byteLength(path) <= LONGEST_SOCKET_PATH) return path;
  return `/proc/self/fd/${openSync(folder, 'r')}/${SOCKET_NAME}`;
}

/** The listening server, or null when the address is taken. */
function listen(address: string, onSecondStart: (args: string[]) => void): Promise<Server | null> {
  const server = createServer((socket) => {
    let message = '';
    socket.setEncoding('utf8');
    socket.on('error', () => socket.destroy());
    socket.on('data', (text) => {
      message += text;
      if (message.length > LONGEST_MESSAGE) socket.destroy();
    });
    socket.on('end', () => {
      const args = readArguments(message);
      if (args) onSecondStart(args);
    });
  });
  return new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) => {
      if (error.code === 'EADDRINUSE') resolve(null);
      else reject(error);
    });
    server.listen(address, () => resolve(server.unref()));
  });
}

function readArguments(message: string): string[] | null {
  try {
    const args: unknown = JSON.parse(message);
    return Array.isArray(args) && args.every((arg) => typeof arg === 'string') ? args : null;
  } catch {
    return null;
  }
}

/** Whether somebody listens there; the arguments are theirs then. */
function handOver(address: string, args: readonly string[]): Promise<boolean> {
  return new Promise((resolve, reject) => {
    let connected = false;
    const socket = connect(address, () => {
      connected = true;
      socket.end(JSON.stringify(args));
    });
    socket.setTimeout(HAND_OVER_MS, () => socket.destroy());
    socket.on('error', (error: NodeJS.ErrnoException) => {
      if (connected) return;
      if (error.code === 'ECONNREFUSED' || error.code === 'ENOENT') resolve(false);
      else reject(error);
    });
    socket.on('close', () => resolve(true));
    socket.resume();
  });
}
