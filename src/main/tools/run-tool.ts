import { type ChildProcess, type ChildProcessWithoutNullStreams, type SpawnOptions, spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { signalTool, trackTool } from './running-tools.ts';
import { failedStart, guardedCommand, lowerPriority, startToolGuard } from './tool-guards.ts';
import { toolArchives } from './tools-manifest.ts';

/** How much of each output is kept: its end, where tools say what went wrong. */
export const TOOL_OUTPUT_MAX = 64 * 1024;
const KILL_WAIT_MS = 3000;
/** A program that a stopped tool left behind may hold its output open; nobody waits for that any longer. */
const LEFTOVER_WAIT_MS = 1000;

export interface ToolOptions {
  readonly cwd?: string;
  /** A long job, which gives way to everything else on the machine. */
  readonly background?: boolean;
  /** Keeps the whole standard output as bytes, in place of the end of its text. */
  readonly bytes?: boolean;
  readonly maxOutput?: number;
  /** Hears standard output as it comes; not together with `bytes`. */
  readonly onStdout?: (text: string) => void;
  /** Without one, or with 0, the tool takes as long as it takes. */
  readonly timeoutMs?: number;
  readonly signal?: AbortSignal | undefined;
}

export interface ToolResult {
  /** null when a signal ended the tool, as a time limit or an abort does. */
  readonly code: number | null;
  readonly stdout: string;
  readonly stderr: string;
  readonly ms: number;
}

export interface ToolBytes extends ToolResult {
  readonly bytes: Buffer;
}

export class ToolMissingError extends Error {
  readonly command: string;
  /** Whether this build fetches its tools, so that it helps to wait. */
  readonly isComing: boolean;

  constructor(command: string) {
    const isComing = toolArchives().length > 0;
    super(`${command} ${isComing ? 'is still being downloaded' : 'is not installed'}`);
    this.isComing = isComing;
    this.name = 'ToolMissingError';
    this.command = command;
  }
}

/**
 * Runs an outside program to its end. It fails only when the program could not be started: whoever asks judges the
 * exit code, also after a time limit or an abort.
 */
export function runTool(
  command: string,
  args: readonly string[],
  options: ToolOptions & { readonly bytes: true },
): Promise<ToolBytes>;
export function runTool(command: string, args: readonly string[], options?: ToolOptions): Promise<ToolResult>;
export async function runTool(
  command: string,
  args: readonly string[],
  options: ToolOptions = {},
): Promise<ToolResult | ToolBytes> {
  const started = performance.now();
  const tool = startTool(command, args, { cwd: options.cwd, stdio: ['ignore', 'pipe', 'pipe'] }, options.background);
  const chunks: Buffer[] = [];
  const stdout = options.bytes ? () => '' : keepEnd(tool.stdout, options.maxOutput, options.onStdout);
  const stderr = keepEnd(tool.stderr, options.maxOutput);
  if (options.bytes) tool.stdout?.on('data', (chunk: Buffer) => chunks.push(chunk));
  const stopping = stopWhenAsked(tool, options);
  try {
    const exitCode = await ended(tool);
    // There are no signals on Windows: what is ended there answers as if it had failed.
    const code = process.platform === 'win32' && stopping.hasBegun() ? null : exitCode;
    const failure = failedStart(code, stderr(), command);
    if (failure === 'missing') throw new ToolMissingError(command);
    if (failure === 'blocked') throw Object.assign(new Error(`spawn ${command} EACCES`), BLOCKED);
    const result = { code, stdout: stdout(), stderr: stderr(), ms: performance.now() - started };
    return options.bytes ? { ...result, bytes: Buffer.concat(chunks) } : result;
  } catch (error) {
    throw startFailure(error, command, options.cwd);
  } finally {
    stopping.letGo();
  }
}

/** As Node.js puts it when it starts the program itself. */
const BLOCKED = { code: 'EACCES', syscall: 'spawn' };

/** Starts a program that the caller feeds, reads and ends. */
export function runToolStreaming(
  command: string,
  args: readonly string[],
  background: boolean,
): ChildProcessWithoutNullStreams {
  const tool = startTool(command, args, { stdio: 'pipe' }, background) as ChildProcessWithoutNullStreams;
  // The tool may end before it has read everything; its exit code tells more than the broken pipe.
  tool.stdin.on('error', () => {});
  return tool;
}

/** Starts a program under a guard, as the leader of a process group. */
export function startTool(
  command: string,
  args: readonly string[],
  options: SpawnOptions,
  background = false,
): ChildProcess {
  const [program, ...rest] = guardedCommand(command, args);
  const tool = spawn(program, rest, { ...options, windowsHide: true, detached: process.platform !== 'win32' });
  trackTool(tool);
  if (tool.pid) {
    tool.once('exit', startToolGuard(tool.pid));
    if (background) lowerPriority(tool.pid);
  }
  return tool;
}

const ended = (tool: ChildProcess) =>
  new Promise<number | null>((resolve, reject) => {
    tool.once('error', reject);
    tool.once('close', resolve);
  });

function startFailure(error: unknown, command: string, folder: string | undefined): unknown {
  const { code, syscall } = error as NodeJS.ErrnoException;
  // A working folder that is gone fails in the same way.
  const missing = code === 'ENOENT' && syscall?.startsWith('spawn') && (!folder || existsSync(folder));
  return missing ? new ToolMissingError(command) : error;
}

function keepEnd(stream: ChildProcess['stdout'], length = TOOL_OUTPUT_MAX, onText?: (text: string) => void) {
  let end = '';
  stream?.setEncoding('utf8').on('data', (text: string) => {
    end = (end + text).slice(-length);
    onText?.(text);
  });
  return () => end;
}

/** Ends the tool at its time limit or abort, for good if it doesn't listen. Is to be let go once it has ended. */
function stopWhenAsked(tool: ChildProcess, { timeoutMs, signal }: ToolOptions) {
  const timers: NodeJS.Timeout[] = [];
  let stopping = false;
  const hasEnded = () => tool.exitCode !== null || tool.signalCode !== null;
  const dropOutput = () => {
    signalTool(tool, 'SIGKILL');
    const drop = () => {
      tool.stdout?.destroy();
      tool.stderr?.destroy();
    };
    timers.push(setTimeout(drop, LEFTOVER_WAIT_MS));
  };
  const stop = () => {
    if (stopping) return;
    stopping = true;
    if (hasEnded()) return dropOutput();
    signalTool(tool, 'SIGTERM');
    timers.push(setTimeout(() => signalTool(tool, 'SIGKILL'), KILL_WAIT_MS));
  };
  tool.once('exit', () => {
    if (stopping) dropOutput();
  });
  if (timeoutMs) timers.push(setTimeout(stop, timeoutMs));
  if (signal?.aborted) stop();
  signal?.addEventListener('abort', stop, { once: true });
  return {
    hasBegun: () => stopping,
    letGo: () => {
      for (const timer of timers) clearTimeout(timer);
      signal?.removeEventListener('abort', stop);
    },
  };
}
