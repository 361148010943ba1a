import type { PageStart, ShellEvents, ShellRequests } from '../page-start.ts';
import { decode, encode, type PageAnswer, type PageEvent } from '../wire.ts';
import { stopBrowserHabits } from './browser-habits.ts';
import { reportFailures } from './failures.ts';
import { holdWindow } from './hold.ts';
import { showMessages } from './message-box.ts';
import { reportState } from './page-state.ts';

/** Stands around the start script when the shell hands it to the page. */
declare const pageStart: PageStart;

/** The page's road to the main process. */
export interface PageLink {
  /** Fails with the message of what the main process threw. */
  request(channel: string, args: readonly unknown[]): Promise<unknown>;
  /** Calls the listener with each event of the channel, for as long as the page lives. */
  listen(channel: string, listener: (value: unknown) => void): void;
  /** The path of a dropped or pasted file; empty when it has none on this computer. */
  pathForFile(file: File): Promise<string>;
}

/** The shell's own use of the link, where the names of channels give the types. */
export interface ShellLink {
  request<Name extends keyof ShellRequests>(channel: Name, args: ShellRequests[Name]): Promise<unknown>;
  listen<Name extends keyof ShellEvents>(channel: Name, listener: (value: ShellEvents[Name]) => void): void;
}

/** Opens the link. Only the top frame of our own page has one: anywhere else this answers nothing. */
export function openLink(): PageLink | undefined {
  if (self !== top || location.origin !== pageStart.origin) return undefined;
  const link = linkOver(new WebSocket(pageStart.link));
  const shell = link as ShellLink;
  shell.listen('@alive', () => shell.request('@alive', []));
  stopBrowserHabits(window, (address) => shell.request('@open', [address]), pageStart.developerTools);
  reportState(shell);
  reportFailures(shell);
  holdWindow(shell);
  showMessages(shell, pageStart.background);
  return { ...link, pathForFile: pathsOver(shell, pageStart.takeFile) };
}

function linkOver(socket: WebSocket): Pick<PageLink, 'request' | 'listen'> {
  const waiting = new Map<number, { resolve: (value: unknown) => void; reject: (error: Error) => void }>();
  const listeners = new Map<string, ((value: unknown) => void)[]>();
  const opened = new Promise<void>((resolve) => socket.addEventListener('open', () => resolve(), { once: true }));
  let isOpen = false;
  let lastId = 0;
  opened.then(() => {
    isOpen = true;
  });

  socket.binaryType = 'arraybuffer';
  socket.addEventListener('message', ({ data }) => {
    const message = decode(typeof data === 'string' ? data : new Uint8Array(data)) as PageAnswer | PageEvent;
    if ('channel' in message) {
      for (const listener of listeners.get(message.channel) ?? []) listener(message.value);
      return;
    }
    const request = waiting.get(message.id);
    waiting.delete(message.id);
    if (message.error === undefined) request?.resolve(message.value);
    else request?.reject(new Error(message.error));
  });
  socket.addEventListener('close', () => {
    for (const { reject } of waiting.values()) reject(new Error('The main process has ended'));
    waiting.clear();
  });

  return {
    request: (channel, args) =>
      new Promise((resolve, reject) => {
        if (socket.readyState > WebSocket.OPEN) return reject(new Error('The main process has ended'));
        const id = ++lastId;
        // Taken now: the caller may change the arguments before the socket is open.
        const message = encode({ id, channel, args });
        waiting.set(id, { resolve, reject });
        if (isOpen) socket.send(message as string);
        else opened.then(() => socket.send(message as string));
      }),
    listen: (channel, listener) => {
      listeners.set(channel, [...(listeners.get(channel) ?? []), listener]);
    },
  };
}

/** The browser tells a file's path only to the main process, which comes for the file by its number. */
function pathsOver(link: ShellLink, takeFile: string): PageLink['pathForFile'] {
  const files = new Map<number, File>();
  let lastFile = 0;
  Object.defineProperty(window, takeFile, { value: (number: number) => files.get(number), enumerable: false });
  return async (file) => {
    const number = ++lastFile;
    files.set(number, file);
    try {
      return (await link.request('@path', [number])) as string;
    } finally {
      files.delete(number);
    }
  };
}
