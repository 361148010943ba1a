import { readFile } from 'node:fs/promises';
import type { Socket } from 'node:net';

/** One connection or server a line, seen from the program that holds it. */
const SOCKETS = ['/proc/net/tcp', '/proc/net/tcp6'];

/**
 * Whether the program at the other end of a connection on this computer belongs to our own user. Only Linux tells:
 * elsewhere a secret in the address has to do.
 */
export async function isFromThisUser({ localPort, remotePort }: Socket): Promise<boolean> {
  if (process.platform !== 'linux') return true;
  const tables = await Promise.all(SOCKETS.map((path) => readFile(path, 'utf8').catch(() => '')));
  const callers = tables
    .flatMap((table) => table.split('\n'))
    .flatMap((line) => {
      const [, near = '', far = '', , , , , user, , inode] = line.trim().split(/\s+/);
      return portOf(near) === remotePort && portOf(far) === localPort ? [{ user: Number(user), inode }] : [];
    });
  // A socket that its program has let go of counts as root's, and has no number any more.
  return callers.length > 0 && callers.every(({ user, inode }) => user === process.getuid?.() && inode !== '0');
}

/** "0100007F:B079" is port 45177 of 127.0.0.1. */
const portOf = (address: string) => Number.parseInt(address.split(':')[1] ?? '', 16);
