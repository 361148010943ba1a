import type { AppWindow, WindowOptions } from './app-window.ts';
import type { Display } from './displays.ts';
import type { MessageAnswer, MessageBox } from './message-box.ts';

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
  /** The script that runs before the page's own. */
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
  openWindow(options: WindowOptions): Promise<AppWindow>;
  /** Sends an event to the page of every open window. */
  broadcast(channel: string, value?: unknown): void;
  /** Answers the page's requests for `/<name>/<host>/<rest>`. */
  handleScheme(name: string, handler: SchemeHandler): void;
  /** Asks over the given window, or in a small window of its own when there is none or its page doesn't answer. */
  showMessage(box: MessageBox, over?: AppWindow): Promise<MessageAnswer>;
  displays(): Promise<readonly Display[]>;
  readClipboard(): Promise<string>;
  writeClipboard(text: string): Promise<void>;
  /** Closes what is still open, without questions, and waits until the browser has ended. */
  stop(): Promise<void>;
}

export async function startShell(_options: ShellOptions): Promise<Shell> {
  throw new Error('The shell is not built yet');
}
