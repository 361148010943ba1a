import { setTimeout as wait } from 'node:timers/promises';
import type { Bounds } from './displays.ts';
import { kill, launchBrowser, type RunningBrowser, sendWindow } from './launch.ts';
import type { Connection, Session } from './protocol.ts';
import { type BrowserOptions, windowSwitches } from './switches.ts';

/** How a window came to its end: closed by somebody, or gone with a browser that died. */
export type WindowEnd = 'closed' | 'died';

/** A window of the browser in application mode, with one page. */
export interface BrowserPage {
  readonly id: string;
  readonly session: Session;
  readonly browser: Connection;
  /** Settles when the window is gone, however it went. */
  readonly closed: Promise<WindowEnd>;
  /** Closes the window without a question. */
  destroy(): Promise<void>;
}

export interface Browser {
  /** Opens a window on a `data:` address; the browser starts when it isn't running. */
  openWindow(address: string, bounds?: Bounds): Promise<BrowserPage>;
  /** Closes every window without a question. */
  stop(): Promise<void>;
}

const OPEN_LIMIT_MS = 30_000;
const STOP_LIMIT_MS = 5_000;
const RETRIES = 10;
const RETRY_MS = 300;

export function browserFor(options: BrowserOptions): Browser {
  let running: RunningBrowser | undefined;
  let opening: Promise<unknown> = Promise.resolve();
  /** Open windows, each with what settles its `closed`. */
  const pages = new Map<string, (end: WindowEnd) => void>();

  const launch = async (window: readonly string[]) => {
    const launched = await launchBrowser(options, window);
    launched.connection.on('Target.targetDestroyed', ({ targetId }) => {
      pages.get(targetId)?.('closed');
      pages.delete(targetId);
      // On macOS it would live on without a window.
      if (pages.size === 0) launched.connection.send('Browser.close').catch(() => {});
    });
    launched.ended.then((code) => {
      running = undefined;
      for (const close of pages.values()) close(code === 0 ? 'closed' : 'died');
      pages.clear();
    });
    return launched;
  };

  const newWindow = ({ connection }: RunningBrowser) =>
    new Promise<string>((resolve, reject) => {
      connection.on('Target.targetCreated', ({ targetInfo: { type, url, targetId } }) => {
        if (type === 'page' && url.startsWith('data:') && !pages.has(targetId)) resolve(targetId);
      });
      connection.send('Target.setDiscoverTargets', { discover: true }).catch(() => {});
      setTimeout(() => reject(new Error('The browser opened no window')), OPEN_LIMIT_MS).unref();
    });

  const attach = async ({ connection }: RunningBrowser, id: string): Promise<BrowserPage> => {
    const closed = new Promise<WindowEnd>((resolve) => pages.set(id, resolve));
    const { sessionId } = await connection.send('Target.attachToTarget', { targetId: id, flatten: true });
    const destroy = async () => {
      // It fails when the window has closed by itself.
      await connection.send('Target.closeTarget', { targetId: id }).catch(() => {});
      await closed;
    };
    return { id, session: connection.session(sessionId), browser: connection, closed, destroy };
  };

  const open = async (window: readonly string[], retries = RETRIES): Promise<BrowserPage> => {
    // The browser ends with its last window: a window asked for meanwhile would open in a browser we don't hold.
    if (running && pages.size === 0) await running.ended;
    const messenger = running && sendWindow(options, window);
    running ??= await launch(window);
    const browser = running;
    const id = await Promise.race([newWindow(browser), browser.ended]);
    if (typeof id === 'string') return attach(browser, id);

    // Either the user closed the last window meanwhile, or a browser of an earlier run was still closing.
    if (messenger) kill(messenger);
    if (retries === 0 || (!messenger && id !== 0)) {
      throw new Error(`The browser could not open a window: ${browser.lastWords()}`);
    }
    await wait(RETRY_MS);
    return open(window, retries - 1);
  };

  return {
    openWindow: (address, bounds) => {
      const opened = opening.then(() => open(windowSwitches(address, bounds)));
      opening = opened.catch(() => {});
      return opened;
    },
    stop: async () => {
      if (!running) return;
      const { connection, ended, process } = running;
      connection.send('Browser.close').catch(() => {});
      const limit = setTimeout(() => kill(process), STOP_LIMIT_MS);
      await ended;
      clearTimeout(limit);
    },
  };
}
