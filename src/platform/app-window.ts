import type { WindowEnd } from './chromium/browser.ts';
import type { Bounds, Display } from './chromium/displays.ts';
import type { FilesRequest } from './desktop/file-chooser.ts';
import type { PageFailure } from './page-start.ts';

export type WindowState = 'normal' | 'minimized' | 'maximized' | 'fullscreen';

export interface WindowPlace {
  /** The last bounds in the normal state, whatever the state is now. */
  readonly bounds: Bounds;
  /** The window's own state: an element of the page in full screen leaves it as it was. */
  readonly state: WindowState;
  /** Also beneath a full screen, which goes back to that. */
  readonly maximized: boolean;
}

export interface PageCrash {
  /** Chromium's word for it: "crashed", "killed", "oom" and so on. */
  readonly reason: string;
  readonly exitCode: number;
}

/** What a window tells, each with its value. */
export interface WindowEvents {
  /** The page has loaded for the first time. */
  ready: undefined;
  /** Moved, resized, or in another state. */
  place: WindowPlace;
  focus: undefined;
  crashed: PageCrash;
  failed: PageFailure;
  /** The page has stopped answering (told every minute), and answers again. */
  hanging: undefined;
  answering: undefined;
  closed: WindowEnd;
}

/** A window and the page in it: the page lives as long as the window, over its own reloads too. */
export interface AppWindow {
  readonly closed: boolean;
  /** The page's address with its fragment, as the browser reports it. */
  readonly address: string;
  readonly loading: boolean;
  readonly focused: boolean;
  readonly place: WindowPlace;

  /** Shows the page; the fragment is what follows the "#" in its address. */
  load(fragment?: string): Promise<void>;
  /** Loads the page anew, where it was. It can have crashed meanwhile. */
  reload(): Promise<void>;
  /** Leaves nothing of the page but room for messages, until it is loaded anew. */
  clear(): Promise<void>;
  /** Answers a function that ends the subscription. */
  on<Name extends keyof WindowEvents>(event: Name, listener: (value: WindowEvents[Name]) => void): () => void;
  /** Sends an event to this window's page; nothing happens when the window is closed. */
  send(channel: string, value?: unknown): void;

  /** Brings the window to the front: shown, not minimised, focused. */
  bringToFront(): Promise<void>;
  /** The colour behind the page. */
  setBackground(colour: string): Promise<void>;
  /** Types into the focused field, as the user would. */
  insertText(text: string): Promise<void>;
  /** Deletes the page's selection, as the Delete key does. */
  deleteSelection(): Promise<void>;
  /** How many frames a second its display shows. A window that nobody sees has no answer, and fails. */
  frameRate(): Promise<number>;
  /** Asks with the browser's own file chooser, for desktops that have nothing better. */
  chooseFiles(request: FilesRequest): Promise<string[]>;
  /** As the user's close button: `mayLeave` is asked when the page holds the window. Answers whether it closed. */
  close(): Promise<boolean>;
  /** Whether the page would hold the window, were it closed now. */
  isHeld(): Promise<boolean>;
  /** Makes `mayLeave` be asked also while the page itself has nothing to lose; false ends that. */
  hold(held: boolean): void;
  /** Closes without a question. */
  destroy(): Promise<void>;
}

interface RequestContext {
  /** The window whose page asks. */
  readonly window: AppWindow;
  /** Whether the request came from the top frame of our own page, and the window still shows that page. */
  readonly ownPage: boolean;
}

/** Answers a request of the page; what it throws fails the request in the page with the same message. */
export type AnswerRequest = (context: RequestContext, channel: string, args: readonly unknown[]) => unknown;

export interface WindowOptions {
  /** Where to open, chosen when the displays are known. */
  readonly place: (displays: readonly Display[]) => WindowPlace;
  readonly minimumSize?: { readonly width: number; readonly height: number };
  readonly answer: AnswerRequest;
  /** The page holds the window because something would be lost: may it close all the same? */
  readonly mayLeave: () => Promise<boolean>;
}
