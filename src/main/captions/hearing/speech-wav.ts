import { randomUUID } from 'node:crypto';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { ensureOwnTemp } from '../../tools/own-temp.ts';
import { stopWhisperServer } from '../server/running-server.ts';

/** Hears a sound in a file of its own, which goes in the end. Whoever stops waiting stops whisper-server too. */
export async function withSpeechWav<Value>(
  prefix: 'transcribe' | 'highlights',
  signal: AbortSignal,
  hear: (path: string) => Promise<Value>,
): Promise<Value> {
  const path = join(await ensureOwnTemp(), `${prefix}-${randomUUID()}.wav`);
  signal.throwIfAborted();
  signal.addEventListener('abort', stopWhisperServer);
  try {
    return await hear(path);
  } finally {
    signal.removeEventListener('abort', stopWhisperServer);
    await rm(path, { force: true });
  }
}
