import { EventEmitter } from 'node:events';
import type { AppWindow, WindowEvents, WindowOptions } from './app-window.ts';
import { chooseInBrowser } from './browser-chooser.ts';
import { readDisplays } from './chromium/displays.ts';
import { MEASURE_FRAME_RATE } from './frame-rate.ts';
import { knownDisplays, rememberDisplays } from './known-displays.ts';
import { askBeforeLeaving } from './leaving.ts';
import type { MessageAnswer, MessageBox } from './message-box.ts';
import { messagesOver } from './messages.ts';
import { builtPage, emptyPage, openPage, type Page, type Workshop } from './open-page.ts';
import { watchHealth } from './page-health.ts';
import { sameDocument } from './same-document.ts';
import { followPlace, setBounds, setState } from './window-place.ts';
import { encode } from './wire.ts';

/** A window and what only the shell does with it. */
export interface ShellWindow {
  readonly window: AppWindow;
  readonly page: Page;
  /** Answers nothing when the page doesn't get round to showing the message. */
  readonly ask: (box: MessageBox, signal?: AbortSignal) => Promise<MessageAnswer | undefined>;
}

const NO_MINIMUM = { width: 0, height: 0 };
/** A page that works shows a message at once. */
const MESSAGE_LIMIT_MS = 1_500;

export async function createWindow(workshop: Workshop, options: WindowOptions): Promise<ShellWindow> {
  const { origin, profileFolder, background } = workshop.options;
  let html = builtPage(workshop.options);
  const known = await knownDisplays(profileFolder);
  const guess = known && options.place(known);
  const page = await openPage(workshop, {
    path: '/',
    html: () => html(),
    ...(guess && { bounds: guess.bounds }),
    answer: (channel, args) => options.answer({ window, ownPage: sameDocument(page.address(), origin) }, channel, args),
  });
  const { session, link, closed } = page;

  const displays = await readDisplays(session);
  const start = options.place(displays);
  if (JSON.stringify(displays) !== JSON.stringify(known)) {
    await Promise.all([setBounds(page, start.bounds), rememberDisplays(profileFolder, displays)]);
  }
  if (start.maximized) await setState(page, 'maximized');
  if (start.state === 'fullscreen') await setState(page, 'fullscreen');

  const events = new EventEmitter().setMaxListeners(0);
  const emit = <Name extends keyof WindowEvents>(event: Name, value: WindowEvents[Name]) => events.emit(event, value);
  const { place, look } = followPlace(page, start, options.minimumSize ?? NO_MINIMUM, (now) => emit('place', now));
  let isClosing = false;
  const isStuck = watchHealth(page, () => isClosing || place().state !== 'minimized', {
    crashed: (crash) => emit('crashed', crash),
    hanging: () => emit('hanging', undefined),
    answering: () => emit('answering', undefined),
  });
  const closePage = askBeforeLeaving(page, options.mayLeave);
  const ask = messagesOver(page);
  let held = false;
  link.onOpen(() => link.tell('@hold', held));
  let focused = false;
  link.handle('@state', (state) => {
    const gainsFocus = state.focused && !focused;
    focused = state.focused;
    if (gainsFocus) emit('focus', undefined);
    return look(state.elementFullScreen);
  });
  link.handle('@failed', (failure) => emit('failed', failure));
  page.loaded.then(() => emit('ready', undefined));
  closed.then((end) => emit('closed', end));

  const showAnew = async (document: typeof html) => {
    html = document;
    const shown = new Promise((resolve) => {
      link.onOpen(() => resolve(focused));
      events.once('crashed', () => resolve(false));
    });
    await session.send('Page.reload');
    // The keys of a user who was here go to what the browser shows for a crashed page, and stay there.
    if (await shown) await session.send('Page.bringToFront');
  };

  const window: AppWindow = {
    get closed() {
      return page.isClosed();
    },
    get address() {
      return page.address();
    },
    get loading() {
      return page.isLoading();
    },
    get focused() {
      return focused;
    },
    get place() {
      return place();
    },
    load: page.load,
    reload: () => showAnew(builtPage(workshop.options)),
    clear: () => showAnew(emptyPage(workshop.options)),
    on: (event, listener) => {
      events.on(event, listener);
      return () => events.off(event, listener);
    },
    send: (channel, value) => link.send(encode({ channel, value })),
    bringToFront: async () => {
      await session.send('Page.bringToFront');
    },
    setBackground: async (colour) => {
      await session.send('Emulation.setDefaultBackgroundColorOverride', { color: rgbOf(colour) });
    },
    insertText: async (text) => {
      await session.send('Input.insertText', { text });
    },
    deleteSelection: async () => {
      await session.send('Runtime.evaluate', { expression: 'document.execCommand("delete")', userGesture: true });
    },
    frameRate: async () => {
      const { result } = await session.send('Runtime.evaluate', { expression: MEASURE_FRAME_RATE, awaitPromise: true });
      return result.value;
    },
    chooseFiles: (request) => chooseInBrowser(session, request),
    isHeld: async () => {
      const expression = '!dispatchEvent(new Event("beforeunload", { cancelable: true }))';
      return (await session.send('Runtime.evaluate', { expression })).result.value;
    },
    hold: (value) => {
      held = value;
      link.tell('@hold', held);
    },
    close: async () => {
      // A stuck page can neither be asked nor close by itself.
      if (isStuck()) await window.destroy();
      isClosing = true;
      const stops = [window.on('hanging', window.destroy), window.on('crashed', window.destroy)];
      try {
        return await closePage();
      } finally {
        isClosing = false;
        for (const stop of stops) stop();
      }
    },
    destroy: page.destroy,
  };
  await window.setBackground(background);
  return { window, page, ask: (box, signal) => ask(box, { signal, limitMs: MESSAGE_LIMIT_MS }) };
}

/** "#18181b" as the browser's protocol has it. */
const rgbOf = (colour: string) => {
  const [r = 0, g = 0, b = 0] = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16));
  return { r, g, b };
};
