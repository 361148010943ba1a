import { type ChildProcess, spawn } from 'node:child_process';
import { Socket } from 'node:net';
import { watchdogArgs } from '../launch.ts';
import { startTool } from './run-tool.ts';
import { hasNothingToSave, stopTool, trackTool } from './running-tools.ts';

/** The exit code of shells for a program that can't be run. */
export const REFUSED = 127;

export interface WatchedToolOptions {
  readonly onStderr?: (text: string) => void;
}

/**
 * Starts whisper-server, which runs for as long as it is needed. The application's own entry watches over it in a
 * process between the two: what connects them is a pipe, and its end, however it comes, ends the server.
 */
export function startWhisperWatchdog(
  command: string,
  args: readonly string[],
  { onStderr }: WatchedToolOptions = {},
): ChildProcess {
  const errors = onStderr ? 'pipe' : 'ignore';
  const tool =
    process.platform === 'darwin' ? startServer(command, args, errors) : startWatchdog(command, args, errors);
  if (onStderr) tool.stderr?.setEncoding('utf8').on('data', onStderr);
  return tool;
}

/** Asked to stop, the server would first hear the whole sound to its end. */
function startServer(command: string, args: readonly string[], errors: 'pipe' | 'ignore' | 'inherit'): ChildProcess {
  const server = startTool(command, args, { stdio: ['ignore', 'ignore', errors] });
  hasNothingToSave(server);
  return server;
}

function startWatchdog(command: string, args: readonly string[], errors: 'pipe' | 'ignore'): ChildProcess {
  const [, application = ''] = process.argv;
  const watchdog = spawn(process.execPath, watchdogArgs(application, command, args), {
    stdio: ['pipe', 'ignore', errors],
    windowsHide: true,
    detached: process.platform !== 'win32',
  });
  watchdog.stdin?.on('error', () => {});
  trackTool(watchdog, { stopByInput: true });
  return watchdog;
}

/** The whole life of the process in between, given what follows the flag on its command line. */
export function runToolWatchdog([command = '', ...args]: readonly string[]) {
  if (!acceptedWhisperCommand(command, args)) process.exit(REFUSED);
  const tool = startServer(command, args, 'inherit');
  let stopped = false;
  const stop = () => {
    stopped = true;
    stopTool(tool);
  };
  // The usual standard input can't be closed from outside while it is read on Windows.
  const input = process.platform === 'win32' ? new Socket({ fd: 0, readable: true, writable: false }) : process.stdin;
  for (const event of ['end', 'close', 'error']) input.once(event, stop);
  input.resume();
  process.once('SIGTERM', stop);
  tool.once('error', () => process.exit(REFUSED));
  tool.once('exit', (code) => process.exit(stopped ? 0 : (code ?? 1)));
}

const NUMBER = /^\d+$/;
const wholeNumber = (least: number, most: number) => (text: string) =>
  NUMBER.test(text) && Number(text) >= least && Number(text) <= most;

/** The watchdog is there for one program only, and nobody else gets to start anything through it. */
const SERVER_ARGS: readonly (string | ((text: string) => boolean))[] = [
  '-m',
  (model) => model !== '',
  '--host',
  '127.0.0.1',
  '--port',
  wholeNumber(1, 65_535),
  '-t',
  wholeNumber(1, 64),
  '-l',
  'en',
  '--dtw',
  (preset) => ['tiny.en', 'small', 'large.v3.turbo'].includes(preset),
  '-nfa',
  '--print-progress',
  '--request-path',
  (path) => /^\/[\w-]{43}$/.test(path),
];
const PROCESSOR_ONLY = ['-ng'];
const ONE_CARD = ['--device', (index: string) => index.length <= 2 && wholeNumber(0, 63)(index)];

export function acceptedWhisperCommand(command: string, args: readonly string[]): boolean {
  if (!/(^|[\\/])whisper-server(\.exe)?$/.test(command)) return false;
  if (args.length === 1 && args[0] === '--help') return true;
  return [[], PROCESSOR_ONLY, ONE_CARD].some((end) => {
    const expected = [...SERVER_ARGS, ...end];
    return (
      args.length === expected.length &&
      expected.every((rule, place) => {
        const given = args[place] ?? '';
        return typeof rule === 'string' ? rule === given : rule(given);
      })
    );
  });
}
