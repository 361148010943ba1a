import { randomUUID } from 'node:crypto';
import type { Socket } from 'node:net';
import { isRecord } from '../../shared/repair.ts';
import { DISCORD_OPS, discordFrame, readDiscordFrames } from './discord-frames.ts';

/** What the user's profile shows, in Discord's words. */
export interface Activity {
  /** 0: playing, 3: watching. */
  readonly type: number;
  readonly details: string;
  readonly state?: string;
  readonly timestamps: { readonly start: number };
  readonly assets?: { readonly large_image: string };
  readonly buttons?: readonly { readonly label: string; readonly url: string }[];
}

export class DiscordError extends Error {
  readonly code: number;

  constructor(code: number, message: string) {
    super(message);
    this.name = 'DiscordError';
    this.code = code;
  }
}

export interface DiscordConnection {
  /** null: nothing is shown any more. */
  setActivity(activity: Activity | null): Promise<void>;
  close(): void;
  /** Settles when the connection has ended, whoever ended it. */
  readonly closed: Promise<void>;
}

const ANSWER_LIMIT = 10_000;

interface Waiting {
  resolve(data: unknown): void;
  reject(error: Error): void;
}

/** Introduces the application to Discord, and answers once Discord is ready. */
export async function greetDiscord(socket: Socket, application: string): Promise<DiscordConnection> {
  const waiting = new Map<string, Waiting>();
  let received: Buffer = Buffer.alloc(0);

  const answerTo = (id: string) => {
    const giveUp = () => settle(id, ({ reject }) => reject(new Error("Discord didn't answer")));
    setTimeout(giveUp, ANSWER_LIMIT).unref();
    return new Promise((resolve, reject) => waiting.set(id, { resolve, reject }));
  };
  const settle = (id: string, settling: (one: Waiting) => void) => {
    const one = waiting.get(id);
    waiting.delete(id);
    if (one) settling(one);
  };
  const end = (reason: Error) => {
    for (const id of [...waiting.keys()]) settle(id, ({ reject }) => reject(reason));
    socket.destroy();
  };

  const take = ({ evt, nonce, data }: Record<string, unknown>) => {
    const id = evt === 'READY' ? 'READY' : String(nonce);
    settle(id, ({ resolve, reject }) => (evt === 'ERROR' ? reject(errorOf(data)) : resolve(data)));
  };
  socket.on('data', (bytes: Buffer) => {
    const { frames, rest, broken } = readDiscordFrames(Buffer.concat([received, bytes]));
    received = rest;
    for (const { op, payload } of frames) {
      if (op === DISCORD_OPS.frame && isRecord(payload)) take(payload);
      if (op === DISCORD_OPS.ping) socket.write(discordFrame(DISCORD_OPS.pong, payload));
      if (op === DISCORD_OPS.close) return end(errorOf(payload));
    }
    if (broken) end(new Error('Unreadable message from Discord'));
  });
  const closed = new Promise<void>((resolve) => {
    socket.on('close', () => {
      end(new Error('Closed by Discord'));
      resolve();
    });
  });

  const ready = answerTo('READY');
  socket.write(discordFrame(DISCORD_OPS.handshake, { v: 1, client_id: application }));
  let greeting: unknown;
  try {
    greeting = await ready;
  } catch (error) {
    socket.destroy();
    throw error;
  }

  return {
    closed,
    close: () => socket.end(),
    setActivity: async (activity) => {
      if (!isRecord(greeting) || !greeting.user) throw new Error("Discord didn't say who's signed in");
      const nonce = randomUUID();
      const answer = answerTo(nonce);
      const args = activity ? { pid: process.pid, activity } : { pid: process.pid };
      socket.write(discordFrame(DISCORD_OPS.frame, { cmd: 'SET_ACTIVITY', args, nonce }));
      await answer;
    },
  };
}

function errorOf(reason: unknown): Error {
  if (!isRecord(reason) || typeof reason.code !== 'number') return new Error('Closed by Discord');
  return new DiscordError(reason.code, typeof reason.message === 'string' ? reason.message : '');
}
