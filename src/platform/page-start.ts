import type { MessageAnswer, MessageBox } from './message-box.ts';

/** What the start script finds under the name `pageStart`: no script of the page sees it. */
export interface PageStart {
  /** The origin of our own page: frames and error pages run the start script too. */
  readonly origin: string;
  readonly link: string;
  /** The name of a function on the page's global object that answers a file handed over by `pathForFile`. */
  readonly takeFile: string;
  readonly background: string;
  readonly developerTools: boolean;
}

/** The shell's own requests from the page. Names of the application never begin with "@". */
export interface ShellRequests {
  '@open': [address: string];
  '@path': [file: number];
  '@state': [state: PageState];
  /** With the height that a window needs for it. */
  '@shown': [message: number, height: number];
  '@answered': [message: number, answer: MessageAnswer];
  '@alive': [];
  '@failed': [failure: PageFailure];
}

/** The shell's own events to the page. */
export interface ShellEvents {
  /** The message `fills` a window that was made for it. */
  '@ask': { readonly id: number; readonly box: MessageBox; readonly fills: boolean };
  '@dismiss': number;
  /** Whether the window may not close without a question. */
  '@hold': boolean;
  '@alive': undefined;
}

interface PageState {
  readonly focused: boolean;
  /** An element of the page fills the screen. */
  readonly elementFullScreen: boolean;
}

/** An error that nothing in the page handled. */
export interface PageFailure {
  readonly name: string;
  readonly message: string;
  readonly stack: string;
  /** What the page has put into the error's field of this name. */
  readonly details?: string;
}
