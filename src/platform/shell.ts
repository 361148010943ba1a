import { join, normalize } from 'node:path';
import type { AppWindow, WindowOptions } from './app-window.ts';
import { type BrowserAnswer, requestInBrowser } from './browser-request.ts';
import { browserFor } from './chromium/browser.ts';
import { type Display, readDisplays } from './chromium/displays.ts';
import { readClipboard, writeClipboard } from './clipboard.ts';
import { createWindow, type ShellWindow } from './create-window.ts';
import { serveFile } from './loopback/serve-file.ts';
import { startLoopback } from './loopback/server.ts';
import type { MessageAnswer, MessageBox } from './message-box.ts';
import { askInOwnWindow } from './messages.ts';
import { encode } from './wire.ts';

/** Everything that the shell is told about the application that it carries. */
export interface ShellOptions {
  /** The title of a window whose page has not loaded yet. */
  readonly name: string;
  /** The window class by which desktops match a window with its launcher. */
  readonly windowClass: string;
  /** Behind the page until it has drawn itself. */
  readonly background: string;
  /** The origin under which the page is served; it never reaches the network. */
  readonly origin: string;
  /** The folder of the built page, with its index.html. */
  readonly pageFolder: string;
  /** The text of the script that runs before the page's own. */
  readonly startScript: string;
  /** What the page may load beyond its own files, by directive of its content policy: { 'img-src': 'https:' }. */
  readonly contentPolicy?: Readonly<Record<string, string>>;
  /** The folder of the browser's profile: local storage and the like. */
  readonly profileFolder: string;
  readonly cacheFolder: string;
  readonly cacheBytes: number;
  /** The user's languages, the preferred one first. */
  readonly languages: readonly string[];
  /** Opens an https address outside, in the user's own browser. */
  readonly openLink: (address: string) => void;
  /** Whether F12 opens the developer tools. */
  readonly developerTools?: boolean;
  /** Opens a debugging port too, for tests that drive the window. Any local program can use it. */
  readonly debugPort?: number;
}

/** Answers one address of a private scheme: `media://host/name?query`. */
export type SchemeHandler = (request: Request) => Response | Promise<Response>;

export interface Shell {
  /** Our open windows, without message boxes. */
  readonly windows: readonly AppWindow[];
  /** Opens a window that is empty until its `load` is called. */
  openWindow(options: WindowOptions): Promise<AppWindow>;
  /** Sends an event to the page of every open window. */
  broadcast(channel: string, value?: unknown): void;
  /** Answers the page's requests for `/<name>/<host>/<rest>`. */
  handleScheme(name: string, handler: SchemeHandler): void;
  /** Asks over the given window, or in a small window of its own when there is none or its page doesn't answer. */
  showMessage(box: MessageBox, over?: AppWindow, signal?: AbortSignal): Promise<MessageAnswer>;
  displays(): Promise<readonly Display[]>;
  readClipboard(): Promise<string>;
  writeClipboard(text: string): Promise<void>;
  /** Fetches an address as a page does, for sites that answer browsers alone. */
  requestInBrowser(address: string, maxBytes: number): Promise<BrowserAnswer>;
  /** Closes what is still open, without questions, and waits until the browser has ended. */
  stop(): Promise<void>;
}

export async function startShell(options: ShellOptions): Promise<Shell> {
  const schemes = new Map<string, SchemeHandler>();
  const open = new Map<AppWindow, ShellWindow>();

  const loopback = await startLoopback({
    origin: options.origin,
    answer: (request) => {
      const { pathname, search } = new URL(request.url);
      const [, scheme = '', rest = ''] = /^\/([^/]+)\/(.*)$/.exec(pathname) ?? [];
      const handler = schemes.get(scheme);
      if (handler) return handler(new Request(`${scheme}://${rest}${search}`, request));
      // The leading slash keeps ".." from leaving the folder.
      return serveFile(join(options.pageFolder, normalize(decodeURIComponent(pathname))), request);
    },
  });
  const browser = browserFor({ ...options, loopbackHost: loopback.host });
  const workshop = { options, browser, loopback };

  const anySession = () => {
    const [first] = open.values();
    if (!first) throw new Error('No window is open');
    return first.page.session;
  };

  return {
    get windows() {
      return [...open.keys()];
    },
    openWindow: async (wanted) => {
      const created = await createWindow(workshop, wanted);
      open.set(created.window, created);
      created.page.closed.then(() => open.delete(created.window));
      return created.window;
    },
    broadcast: (channel, value) => {
      const message = encode({ channel, value });
      for (const { page } of open.values()) page.link.send(message);
    },
    handleScheme: (name, handler) => schemes.set(name, handler),
    showMessage: async (box, over, signal) => {
      // A question in a minimised window would never be seen.
      over?.bringToFront().catch(() => {});
      const given = over && (await open.get(over)?.ask(box, signal));
      return given ?? askInOwnWindow(workshop, box, signal);
    },
    displays: async () => readDisplays(anySession()),
    readClipboard: async () => readClipboard(anySession()),
    writeClipboard: async (text) => writeClipboard(anySession(), text),
    requestInBrowser: async (address, maxBytes) => requestInBrowser(anySession(), address, maxBytes),
    stop: async () => {
      await browser.stop();
      await loopback.stop();
    },
  };
}
