import { mkdtempSync, rmSync } from 'node:fs';
import { createServer, type Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DISCORD_OPS, discordFrame, readDiscordFrames } from './discord-frames.ts';

interface Command {
  readonly nonce: string;
  readonly args: { readonly activity?: Record<string, unknown> };
}

/** For tests: what Discord's client does with the activities it is given. */
export async function startStandInDiscord() {
  const runtime = mkdtempSync(join(tmpdir(), 'discord-'));
  const shown: (Record<string, unknown> | null)[] = [];
  const received: { op: number; payload: unknown }[] = [];
  const sockets = new Set<Socket>();
  const discord = { refusesWatching: false };

  const server = createServer((socket) => {
    sockets.add(socket);
    socket.on('close', () => sockets.delete(socket));
    socket.on('error', () => {});
    socket.on('data', (bytes: Buffer) => {
      for (const frame of readDiscordFrames(bytes).frames) {
        received.push(frame);
        if (frame.op === DISCORD_OPS.handshake)
          say(socket, { cmd: 'DISPATCH', evt: 'READY', data: { user: { id: '1' } } });
        if (frame.op === DISCORD_OPS.frame) answer(socket, frame.payload as Command);
      }
    });
  });
  const say = (socket: Socket, message: unknown) => socket.write(discordFrame(DISCORD_OPS.frame, message));
  const answer = (socket: Socket, { nonce, args }: Command) => {
    if (discord.refusesWatching && args.activity?.type === 3) {
      return say(socket, { evt: 'ERROR', nonce, data: { code: 4000, message: 'type' } });
    }
    shown.push(args.activity ?? null);
    return say(socket, { nonce, data: {} });
  };
  await new Promise<void>((listening) => server.listen(join(runtime, 'discord-ipc-0'), listening));

  const sendAll = (frame: Buffer) => {
    for (const socket of sockets) socket.write(frame);
  };
  const echo = async () => {
    const at = received.length;
    sendAll(discordFrame(DISCORD_OPS.ping, 'echo'));
    const isBack = () => received.slice(at).some(({ op, payload }) => op === DISCORD_OPS.pong && payload === 'echo');
    while (sockets.size > 0 && !isBack()) await new Promise((later) => setImmediate(later));
  };

  return Object.assign(discord, {
    /** The folder that XDG_RUNTIME_DIR has to name. */
    runtime,
    shown,
    received,
    sendAll,
    /** Until both sides have read everything: the first echo follows what was sent here, the second the answer to it. */
    quiet: async () => {
      await echo();
      await echo();
    },
    connections: () => sockets.size,
    stop: () => {
      for (const socket of sockets) socket.destroy();
      server.close();
      rmSync(runtime, { recursive: true, force: true });
    },
  });
}
