import { type ChildProcess, spawn } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';
import type { Bounds } from '../displays.ts';
import { findBrowser } from './find-browser.ts';
import { prepareProfile } from './profile.ts';
import { type Connection, connect, type Session } from './protocol.ts';
import { type BrowserOptions, commonSwitches, startSwitches, windowSwitches } from './switches.ts';
import { systemOf } from './system.ts';

/** A window of the browser in application mode, with one page. */
export interface BrowserPage {
  readonly id: string;
  readonly session: Session;
  readonly browser: Connection;
  /** Settles when the window is gone, however it went. */
  readonly closed: Promise<void>;
  /** Closes the window without a question. */
  destroy(): Promise<void>;
}

export interface Browser {
  /** Opens a window on a `data:` address; the browser starts when it isn't running. */
  openWindow(address: string, bounds?: Bounds): Promise<BrowserPage>;
  /** Closes every window without a question. */
  stop(): Promise<void>;
}

interface Running {
  readonly connection: Connection;
  readonly process: ChildProcess;
  readonly ended: Promise<void>;
  /** What the browser last wrote on its standard error. */
  readonly lastWords: () => string;
  /** Closed windows settle their promise here. */
  readonly pages: Map<string, () => void>;
}

const START_LIMIT_MS = 30_000;
const STOP_LIMIT_MS = 5_000;

export function browserFor(options: BrowserOptions): Browser {
  const system = systemOf(process.platform);
  const common = [...commonSwitches(options, process.getuid?.() === 0), ...system.switches(process.env)];
  let running: Running | undefined;
  let opening: Promise<unknown> = Promise.resolve();

  const start = (args: readonly string[], stdio: ('ignore' | 'pipe')[]) =>
    spawn(findBrowser(system), [...common, ...args], {
      stdio,
      // A process group of its own: Ctrl+C in the terminal is for the main process alone.
      detached: process.platform !== 'win32',
      env: { ...process.env, ...system.environment },
    });

  const startBrowser = async (window: readonly string[]): Promise<Running> => {
    await prepareProfile(options.profileFolder);
    const child = start([...startSwitches(options), ...window], ['ignore', 'ignore', 'pipe', 'pipe', 'pipe']);
    let words = '';
    child.stderr?.on('data', (chunk) => {
      words = (words + chunk).slice(-2000);
    });
    const pages: Running['pages'] = new Map();
    const ended = new Promise<void>((resolve) => {
      const end = () => {
        if (running?.process === child) running = undefined;
        for (const close of pages.values()) close();
        resolve();
      };
      child.once('exit', end);
      child.once('error', (error) => {
        words = error.message;
        end();
      });
    });
    const connection = connect(child.stdio[3] as Writable, child.stdio[4] as Readable);
    return { connection, process: child, ended, lastWords: () => words, pages };
  };

  const stop = async () => {
    const stopping = running;
    if (!stopping) return;
    stopping.connection.send('Browser.close').catch(() => {});
    const limit = setTimeout(() => kill(stopping.process), STOP_LIMIT_MS);
    await stopping.ended;
    clearTimeout(limit);
  };

  const open = async (address: string, bounds?: Bounds): Promise<BrowserPage> => {
    // The browser ends with its last window: a window asked for meanwhile would open in a browser we don't hold.
    if (running?.pages.size === 0) await running.ended;
    const window = windowSwitches(address, bounds);
    const isNew = !running;
    running ??= await startBrowser(window);
    const { connection, ended, lastWords, pages } = running;

    const found = new Promise<string>((resolve) => {
      connection.on('Target.targetCreated', ({ targetInfo }) => {
        if (targetInfo.type === 'page' && targetInfo.url.startsWith('data:') && !pages.has(targetInfo.targetId)) {
          resolve(targetInfo.targetId);
        }
      });
    });
    if (isNew) {
      connection.on('Target.targetDestroyed', ({ targetId }) => {
        pages.get(targetId)?.();
        pages.delete(targetId);
        // On macOS it would live on without a window.
        if (pages.size === 0) connection.send('Browser.close').catch(() => {});
      });
      connection.send('Target.setDiscoverTargets', { discover: true }).catch(() => {});
    }
    // Started on the same profile, it hands the window over to the running browser and ends.
    const messenger = isNew ? undefined : start(window, ['ignore', 'ignore', 'ignore']).on('error', () => {});
    const id = await Promise.race([
      found,
      ended,
      new Promise<never>((_, reject) => {
        setTimeout(() => reject(new Error('The browser opened no window')), START_LIMIT_MS).unref();
      }),
    ]);
    if (!id && messenger) {
      // The user closed the last window meanwhile.
      kill(messenger);
      return open(address, bounds);
    }
    if (!id) throw new Error(`The browser could not open a window: ${lastWords().trim()}`);

    const closed = new Promise<void>((resolve) => pages.set(id, resolve));
    const { sessionId } = await connection.send('Target.attachToTarget', { targetId: id, flatten: true });
    const destroy = async () => {
      // It fails when the window has closed by itself.
      await connection.send('Target.closeTarget', { targetId: id }).catch(() => {});
      await closed;
    };
    return { id, session: connection.session(sessionId), browser: connection, closed, destroy };
  };

  return {
    openWindow: (address, bounds) => {
      const opened = opening.then(() => open(address, bounds));
      opening = opened.catch(() => {});
      return opened;
    },
    stop,
  };
}

function kill(child: ChildProcess) {
  if (!child.pid) return;
  try {
    if (process.platform === 'win32') child.kill();
    else process.kill(-child.pid, 'SIGKILL');
  } catch {
    // It has ended meanwhile.
  }
}
