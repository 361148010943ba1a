import type { ChildProcess } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { clamp } from '../../../shared/clamp.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { ToolMissingError } from '../../tools/run-tool.ts';
import { stopTool } from '../../tools/running-tools.ts';
import { whisperServerPath } from '../../tools/tool-paths.ts';
import { REFUSED, startWhisperWatchdog } from '../../tools/tool-watchdog.ts';
import { captionsMachine } from '../models/graphics-card.ts';
import { modelFile } from '../models/speech-models.ts';
import { boundedLog } from './bounded-log.ts';
import { deviceLines } from './server-output.ts';
import { reportWhisperStop } from './server-reports.ts';
import { hasEnded, type ServerDevice, type WhisperServer, waitForExit } from './whisper-server.ts';

const START_LIMIT_MS = 60_000;
const DTW_PRESETS: Readonly<Record<TranscriptionModel, string>> = {
  'tiny.en': 'tiny.en',
  'small.en': 'small',
  'large-v3-turbo': 'large.v3.turbo',
};

let current: WhisperServer | null = null;
let listener: ((text: string) => void) | null = null;

export const whisperServer = () => current;

/** Hears what the server prints while it works on a request; null for nobody. */
export const listenToServer = (listen: ((text: string) => void) | null) => {
  listener = listen;
};

/** Ends of these are no crashes. */
const stoppedOnPurpose = new WeakSet<ChildProcess>();

export function stopWhisperServer() {
  if (!current) return;
  stoppedOnPurpose.add(current.process);
  stopTool(current.process);
  current = null;
  listener = null;
}

/**
 * The list that the watchdog accepts; "-l en" stands for every language, as requests name their own. The server answers
 * the pages of every site: so it does under a secret path alone.
 */
function whisperServerArgs(model: TranscriptionModel, port: number, secret: string, device: ServerDevice): string[] {
  const threads = clamp((captionsMachine()?.cpuThreads ?? 1) - 1, 1, 8);
  return [
    ...['-m', modelFile(model), '--host', '127.0.0.1', '--port', String(port), '-t', String(threads), '-l', 'en'],
    ...['--dtw', DTW_PRESETS[model], '-nfa', '--print-progress', '--request-path', secret],
    ...(device === 'processor' ? ['-ng'] : device.card === null ? [] : ['--device', String(device.card)]),
  ];
}

/** Starts the server in the place of one that runs, and waits until its model is loaded. */
export async function startServer(
  model: TranscriptionModel,
  device: ServerDevice,
  signal: AbortSignal,
): Promise<WhisperServer> {
  signal.throwIfAborted();
  stopWhisperServer();
  const port = await freePort();
  signal.throwIfAborted();
  const secret = `/${randomBytes(32).toString('base64url')}`;
  const log = boundedLog();
  const process = startWhisperWatchdog(whisperServerPath(), whisperServerArgs(model, port, secret, device), {
    onStderr: (text) => {
      log.add(text);
      for (const line of deviceLines(text)) console.info(`[captions] ${line}`);
      if (current === server) listener?.(text);
    },
  });
  const outputEnded = new Promise((resolve) => process.once('close', resolve).once('error', resolve));
  const address = `http://127.0.0.1:${port}${secret}`;
  const server: WhisperServer = { model, device, address, process, output: log.text, outputEnded };
  current = server;
  return untilReady(server, signal);
}

async function freePort(): Promise<number> {
  const listener = createServer().listen(0, '127.0.0.1');
  await once(listener, 'listening');
  const { port } = listener.address() as AddressInfo;
  listener.close();
  return port;
}

/** It opens its port once its model is loaded. */
export async function untilReady(server: WhisperServer, signal: AbortSignal): Promise<WhisperServer> {
  const { address, process } = server;
  const latest = performance.now() + START_LIMIT_MS;
  while (performance.now() < latest) {
    signal.throwIfAborted();
    if (hasEnded(process)) {
      if (process.exitCode === REFUSED) throw new ToolMissingError(whisperServerPath());
      await reportStop(server, 'starting');
      throw new Error('whisper-server stopped while starting');
    }
    try {
      const answer = await fetch(`${address}/`, { signal: AbortSignal.any([signal, AbortSignal.timeout(1000)]) });
      await answer.body?.cancel();
      return server;
    } catch {
      await waitForExit(process, 200);
    }
  }
  throw new Error("whisper-server didn't start");
}

/** Tells of an end that nobody asked for. */
export async function reportStop(server: WhisperServer, during: 'starting' | 'transcribing') {
  if (!stoppedOnPurpose.has(server.process) && server.process.exitCode !== 0) await reportWhisperStop(server, during);
}
