import { expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { startLoopback } from './loopback/server.ts';
import { linkToPage } from './main-link.ts';

const ORIGIN = 'https://app.example.invalid';

test('a link is open from the first connection of its page to the end of the last', async () => {
  const loopback = await startLoopback({ origin: ORIGIN, answer: () => new Response() });
  const link = linkToPage(loopback, () => {});
  expect(link.isOpen()).toBe(false);
  const opened = new Promise<void>((resolve) => link.onOpen(resolve));
  const page = new WebSocket(link.address, { origin: ORIGIN });
  await opened;
  expect(link.isOpen()).toBe(true);
  page.on('error', () => {}).terminate();
  await expect.poll(link.isOpen).toBe(false);
  await loopback.stop();
});
