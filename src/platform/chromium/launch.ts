import { type ChildProcess, spawn } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';
import { findBrowser } from './find-browser.ts';
import { writeGtkTheme } from './gtk-theme.ts';
import { prepareProfile } from './profile.ts';
import { type Connection, connect } from './protocol.ts';
import { type BrowserOptions, commonSwitches, startSwitches } from './switches.ts';
import { systemOf } from './system.ts';

export interface RunningBrowser {
  readonly process: ChildProcess;
  readonly connection: Connection;
  /** Settles with the exit code. */
  readonly ended: Promise<number | null>;
  /** What it last wrote on its standard error. */
  readonly lastWords: () => string;
}

/** Starts the browser with a first window. */
export async function launchBrowser(options: BrowserOptions, window: readonly string[]): Promise<RunningBrowser> {
  await prepareProfile(options.profileFolder);
  if (process.platform === 'linux') await writeGtkTheme(options.profileFolder, options.background);
  const child = start(options, [...startSwitches(options), ...window], ['ignore', 'ignore', 'pipe', 'pipe', 'pipe']);
  let words = '';
  child.stderr?.on('data', (chunk) => {
    words = (words + chunk).slice(-2000);
  });
  const ended = new Promise<number | null>((resolve) => {
    child.once('exit', resolve);
    child.once('error', (error) => {
      words = error.message;
      resolve(null);
    });
  });
  const connection = connect(child.stdio[3] as Writable, child.stdio[4] as Readable);
  return { process: child, connection, ended, lastWords: () => words.trim() };
}

/** Started on the same profile, a second process hands its window over to the running browser and ends. */
export const sendWindow = (options: BrowserOptions, window: readonly string[]): ChildProcess =>
  start(options, window, ['ignore', 'ignore', 'ignore']).on('error', () => {});

function start(options: BrowserOptions, args: readonly string[], stdio: ('ignore' | 'pipe')[]) {
  const system = systemOf(process.platform);
  const common = commonSwitches(options, process.getuid?.() === 0);
  return spawn(findBrowser(system), [...common, ...system.switches(process.env), ...args], {
    stdio,
    // A process group of its own: Ctrl+C in the terminal is for the main process alone.
    detached: process.platform !== 'win32',
    env: { ...process.env, ...system.environment(options.profileFolder) },
  });
}

/** Ends a process with all that it started. */
export function kill(child: ChildProcess) {
  if (!child.pid) return;
  try {
    if (process.platform === 'win32') child.kill();
    else process.kill(-child.pid, 'SIGKILL');
  } catch {
    // It has ended meanwhile.
  }
}
