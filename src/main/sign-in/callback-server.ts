import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { AppWindow } from '../../platform/app-window.ts';
import { isFromThisUser } from '../../platform/loopback/from-this-user.ts';
import type { Message } from '../../shared/words/message.ts';
import { handlesAppLinks } from '../core/app-links.ts';
import { translate } from '../core/translate.ts';
import { type CallbackAnswer, readCallback } from './callback-answer.ts';
import { returnPage } from './return-page.ts';

const CALLBACK_WAIT = 10 * 60 * 1000;

interface Callback {
  readonly state: string;
  /** Does what follows from the answer, and says how it went: the browser shows that. */
  readonly onAnswer: (answer: CallbackAnswer) => Message | Promise<Message>;
  /** Comes to the front when the user is done in the browser. */
  readonly window: AppWindow;
}

let awaiting: { close(): void } | null = null;

export function closeCallbackServer() {
  awaiting?.close();
  awaiting = null;
}

/**
 * Waits for one answer that the browser brings to the port answered here. Other users of this computer can read where
 * the browser was sent: what they bring is no answer.
 */
export async function startCallbackServer({ state, onAnswer, window }: Callback): Promise<number> {
  closeCallbackServer();
  const server = createServer(async (request, response) => {
    // A browser keeps its connections open, and the server would wait for it.
    response.setHeader('Connection', 'close');
    const answer = (await isFromThisUser(request.socket)) ? readCallback(request.url ?? '', state) : null;
    if (!answer || awaiting !== self) {
      response.writeHead(404).end();
      return;
    }
    closeCallbackServer();
    const text = translate(await onAnswer(answer));
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end(returnPage(text, handlesAppLinks()));
    if (!handlesAppLinks()) window.bringToFront().catch(() => {});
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
