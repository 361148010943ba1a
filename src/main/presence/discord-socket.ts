import { existsSync } from 'node:fs';
import { connect, type Socket } from 'node:net';
import { join } from 'node:path';

/** Sandboxed builds of Discord, and of a client that many use in its place, keep their sockets to themselves. */
const LINUX_FOLDERS = [
  '',
  'snap.discord',
  'app/com.discordapp.Discord',
  'app/com.discordapp.DiscordCanary',
  'app/com.discordapp.DiscordPTB',
  'app/dev.vencord.Vesktop',
];

/** Where Discord's client may listen, the likeliest place first: several clients count upwards. */
export function discordSocketPaths(platform: NodeJS.Platform, environment: NodeJS.ProcessEnv): string[] {
  const sockets = Array.from({ length: 10 }, (_, place) => `discord-ipc-${place}`);
  if (platform === 'win32') return sockets.map((socket) => `\\\\?\\pipe\\${socket}`);
  const { XDG_RUNTIME_DIR, TMPDIR, TMP, TEMP } = environment;
  const base = XDG_RUNTIME_DIR || TMPDIR || TMP || TEMP || '/tmp';
  const folders = platform === 'linux' ? LINUX_FOLDERS : [''];
  return folders.flatMap((folder) => sockets.map((socket) => join(base, folder, socket)));
}

/** The first address that takes a connection. */
export async function openDiscordSocket(paths: readonly string[]): Promise<Socket | null> {
  for (const path of paths) {
    if (process.platform !== 'win32' && !existsSync(path)) continue;
    const socket = await openSocket(path);
    if (socket) return socket;
  }
  return null;
}

const openSocket = (path: string) =>
  new Promise<Socket | null>((resolve) => {
    const socket = connect(path, () => resolve(socket));
    // An error after the connection is followed by its close, which is what counts.
    socket.on('error', () => resolve(null));
  });
