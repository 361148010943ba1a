import { get } from 'node:http';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type Loopback, startLoopback } from './server.ts';

const ORIGIN = 'https://app.example.invalid';
let loopback: Loopback;
let answer = (request: Request) => new Response(request.url);

beforeAll(async () => {
  loopback = await startLoopback({ origin: ORIGIN, answer: (request) => answer(request) });
});
afterAll(() => loopback.stop());

const status = (address: string, headers = {}) =>
  new Promise((resolve) => {
    get(address, { headers }, (response) => resolve(response.resume().statusCode));
  });

test('only the secret opens the server, and only under its own name', async () => {
  const address = loopback.address('/media/file/1?r=2');
  expect(await (await fetch(address)).text()).toBe('loopback:/media/file/1?r=2');
  expect(await status(`http://${loopback.host}/media/file/1`)).toBe(404);
  expect(await status(address, { host: 'rebound.example.com' })).toBe(404);
});

test('links open for pages of our origin alone', async () => {
  const connected: unknown[] = [];
  const link = loopback.openLink((socket) => connected.push(socket));
  const outcome = (address: string, origin: string) =>
    new Promise((resolve) => {
      const socket = new WebSocket(address, { origin });
      socket.on('error', () => resolve('refused'));
      socket.on('open', () => {
        socket.terminate();
        resolve('open');
      });
    });
  expect(await outcome(link.address, ORIGIN)).toBe('open');
  expect(await outcome(link.address, 'https://example.com')).toBe('refused');
  expect(await outcome(`ws://${loopback.host}/link/guess`, ORIGIN)).toBe('refused');
  link.close();
  expect(await outcome(link.address, ORIGIN)).toBe('refused');
  expect(connected).toHaveLength(1);
});

test('a stream ends when the page drops it', async () => {
  const ended: string[] = [];
  answer = ({ signal }) => {
    signal.addEventListener('abort', () => ended.push('request'));
    return new Response(
      new ReadableStream({
        start: (stream) => stream.enqueue(new TextEncoder().encode('first')),
        cancel: () => void ended.push('stream'),
      }),
    );
  };
  const page = new AbortController();
  const { body } = await fetch(loopback.address('/hls/live'), { signal: page.signal });
  expect(new TextDecoder().decode((await body?.getReader().read())?.value)).toBe('first');
  page.abort();
  await vi.waitFor(() => expect(ended.sort()).toEqual(['request', 'stream']));
});
