import type { ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';

/** How whisper-server is started: on the processor, or on a card, of which it may choose one itself. */
export type ServerDevice = 'processor' | { readonly card: number | null };

/** The one whisper-server that runs. */
export interface WhisperServer {
  readonly model: TranscriptionModel;
  readonly device: ServerDevice;
  readonly address: string;
  readonly process: ChildProcess;
  readonly output: () => string;
  /** Settles once it has said everything. */
  readonly outputEnded: Promise<unknown>;
}

export const hasEnded = ({ exitCode, signalCode }: ChildProcess) => exitCode !== null || signalCode !== null;

/** Whether the process has ended by then. */
export async function waitForExit(tool: ChildProcess, ms: number): Promise<boolean> {
  if (!hasEnded(tool)) {
    const wait = new AbortController();
    const { signal } = wait;
    await Promise.race([once(tool, 'exit', { signal }), sleep(ms, undefined, { signal })]).catch(() => {});
    wait.abort();
  }
  return hasEnded(tool);
}
