import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { AppWindow } from '../../platform/app-window.ts';
import type { Message } from '../../shared/words/message.ts';
import { handlesAppLinks } from '../core/app-links.ts';
import { translate } from '../core/translate.ts';
import { type CallbackAnswer, type CallbackError, readCallback } from './callback-answer.ts';
import { returnPage } from './return-page.ts';

const CALLBACK_WAIT = 10 * 60 * 1000;

export interface Callback {
  readonly state: string;
  /** What the browser shows when all went well. */
  readonly done: Message;
  readonly problem: (error: CallbackError) => Message;
  readonly onAnswer: (answer: CallbackAnswer) => void;
  /** Comes to the front when the user is done in the browser. */
  readonly window: AppWindow;
}

let awaiting: { close(): void } | null = null;

export function closeCallbackServer() {
  awaiting?.close();
  awaiting = null;
}

/** Waits for one answer that the browser brings to the port answered here. */
export async function startCallbackServer({ state, done, problem, onAnswer, window }: Callback): Promise<number> {
  closeCallbackServer();
  const server = createServer((request, response) => {
    const answer = awaiting === self ? readCallback(request.url ?? '', state) : null;
    // A browser keeps its connections open, and the server would wait for it.
    response.setHeader('Connection', 'close');
    if (!answer) {
      response.writeHead(404).end();
      return;
    }
    const text = translate(answer.kind === 'error' ? problem(answer) : done);
    response.once('close', () => {
      if (awaiting !== self) return;
      closeCallbackServer();
      onAnswer(answer);
      if (!handlesAppLinks()) window.bringToFront().catch(() => {});
    });
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end(returnPage(text, handlesAppLinks()));
  });
  const timer = setTimeout(() => {
    closeCallbackServer();
    onAnswer({ kind: 'error', code: 'timeout' });
  }, CALLBACK_WAIT);
  timer.unref();
  const self = {
    close: () => {
      clearTimeout(timer);
      server.close();
    },
  };
  awaiting = self;
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  // Somebody else has begun to wait meanwhile.
  if (awaiting !== self) server.close();
  return (server.address() as AddressInfo).port;
}
