import { randomBytes } from 'node:crypto';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { ReadableStream as WebStream } from 'node:stream/web';
import { type WebSocket, WebSocketServer } from 'ws';

interface LoopbackOptions {
  /** The only origin whose pages may open a link. */
  readonly origin: string;
  /** Answers a request for `/<path>?<query>`; its address has no other part that means anything. */
  readonly answer: (request: Request) => Response | Promise<Response>;
}

/** A server on this computer that only those reach who were given an address by us. */
export interface Loopback {
  readonly host: string;
  /** The address under which `path` ("/folder/file?query") is answered. */
  address(path: string): string;
  /** Answers the address of a new link; each page that opens it arrives as a socket. */
  openLink(connected: (socket: WebSocket) => void): { address: string; close: () => void };
  stop(): Promise<void>;
}

const newSecret = () => randomBytes(24).toString('base64url');

export async function startLoopback({ origin, answer }: LoopbackOptions): Promise<Loopback> {
  const secret = newSecret();
  const links = new Map<string, (socket: WebSocket) => void>();
  const sockets = new WebSocketServer({ noServer: true, perMessageDeflate: false, maxPayload: 0 });

  /** The path behind the secret, when the request is one of ours. */
  const pathOf = ({ url = '', headers }: IncomingMessage) =>
    headers.host === host && url.startsWith(`/${secret}/`) ? url.slice(secret.length + 1) : undefined;

  const server = createServer((request, response) => {
    const path = pathOf(request);
    if (path === undefined || request.method !== 'GET') response.writeHead(404).end();
    else respond(path, request, response, answer);
  });
  server.on('upgrade', (request, stream: Duplex, head) => {
    const connected = links.get(pathOf(request) ?? '');
    if (!connected || request.headers.origin !== origin) stream.destroy();
    else sockets.handleUpgrade(request, stream, head, connected);
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(0, '127.0.0.1', resolve);
  });
  const host = `127.0.0.1:${(server.address() as AddressInfo).port}`;

  return {
    host,
    address: (path) => `http://${host}/${secret}${path}`,
    openLink: (connected) => {
      const path = `/link/${newSecret()}`;
      links.set(path, connected);
      return { address: `ws://${host}/${secret}${path}`, close: () => links.delete(path) };
    },
    stop: async () => {
      for (const socket of sockets.clients) socket.terminate();
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}

async function respond(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
  answer: LoopbackOptions['answer'],
) {
  const gone = new AbortController();
  response.once('close', () => gone.abort());
  try {
    const headers = new Headers();
    if (request.headers.range) headers.set('range', request.headers.range);
    const answered = await answer(new Request(`loopback:${path}`, { headers, signal: gone.signal }));
    // The address changes at every start: kept answers would only fill the cache.
    response.writeHead(answered.status, { 'Cache-Control': 'no-store', ...Object.fromEntries(answered.headers) });
    if (answered.body) await pipeline(Readable.fromWeb(answered.body as WebStream), response);
    else response.end();
  } catch (error) {
    // Players drop requests all the time.
    if (gone.signal.aborted) return;
    console.warn('[shell] a request of the page failed:', error);
    if (response.headersSent) response.destroy();
    else response.writeHead(500).end();
  }
}
