/*
 * Sends feedback through the real handlers to a test service, and checks both what arrives there
 * and what the page is told. Each test signs in a user on a computer of its own and imports the
 * handlers only after that. Replies of the service can be scripted by route, and usage events are
 * collected for comparison.
 */
import { mkdtempSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import type { Shell } from '../../platform/shell.ts';
import { startComputer, testService } from '../sign-in/stand-in-user.ts';

afterEach(() => vi.unstubAllEnvs());

const shell = { displays: async () => [] } as Partial<Shell> as Shell;
const feedback = { message: 'It hums.', pictures: [] as Uint8Array[], screen: 'editor', gpu: null };
const bytes = (length: number) => new Uint8Array(length);

async function signedIn(folder?: string) {
  const service = await testService(folder);
  const computer = await startComputer(service);
  await computer.signInAs('Ana');
  const { feedbackHandlers } = await import('./feedback-handlers.ts');
  // A closed window has no place to report, so the details go without window, display and refresh
  // rate.
  const window = { ...computer.window, closed: true };
  const { sendFeedback, pickFeedbackPictures } = feedbackHandlers(shell);
  return {
    service,
    events: computer.events,
    send: (changes = {}) => sendFeedback({ ...feedback, ...changes }, window),
    pick: (room: number) => pickFeedbackPictures(room, window),
  };
}

test('sends the words and the pictures, in their order', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'service-'));
  const { send } = await signedIn(folder);
  expect(await send({ pictures: [bytes(1), bytes(2), bytes(3)] })).toEqual({ ok: true });
  // One report was sent, so the first folder is the one to look at.
  const [kept = ''] = readdirSync(join(folder, 'feedback'));
  const fileOf = (name: string) => readFileSync(join(folder, 'feedback', kept, name));
  expect(JSON.parse(fileOf('meta.json').toString())).toMatchObject({
    version: 1,
    message: 'It hums.',
    development: true,
    screen: 'editor',
    details: { 'Signed in with': 'twitch' },
  });
  // Lengths of 1, 2 and 3 bytes serve as marks: each must match the number in its file name.
  expect([1, 2, 3].map((number) => fileOf(`picture-${number}.jpg`).length)).toEqual([1, 2, 3]);
});

test('refuses what the page would not send, without asking the service', async () => {
  const { send, service, events } = await signedIn();
  const asked = vi.fn(() => Response.json({}));
  service.script['POST /v1/feedback'] = asked;
  // Each entry breaks a single rule of the request schema and keeps the other fields valid, so no
  // rule can hide behind another.
  for (const wrong of [
    { message: '  ' },
    { message: 'x'.repeat(5001) },
    { pictures: Array.from({ length: 6 }, () => bytes(1)) },
    { pictures: [bytes(1_572_865)] },
    { screen: 'x'.repeat(41) },
    { gpu: 7 },
  ]) {
    expect(await send(wrong)).toEqual({ ok: false, reason: 'failed' });
  }
  expect(asked).not.toHaveBeenCalled();
  // Input that fails the schema isn't counted as a failed send either.
  expect(events).toEqual([]);
  // The largest picture allowed, one byte below the refused one, passes; with a picture the
  // message may be blank.
  expect(await send({ message: '  ', pictures: [bytes(1_572_864)] })).toEqual({ ok: true });
});

test('tells a refusal from a missing connection', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { send, service, events } = await signedIn();
  // An answer with an error status means that the service was reached, so the reason is 'failed'
  // and not 'offline'.
  service.script['POST /v1/feedback'] = () => new Response(null, { status: 413 });
  expect(await send()).toEqual({ ok: false, reason: 'failed' });
  expect(warn).toHaveBeenCalledWith('[feedback] refused: 413');
  // From here on nothing answers, which makes the same call end as a connection failure.
  await service.stop();
  expect(await send()).toEqual({ ok: false, reason: 'offline' });
  expect(events).toEqual([
    ['feedback_send_failed', { reason: 'failed' }],
    ['feedback_send_failed', { reason: 'offline' }],
  ]);
  warn.mockRestore();
});

test('takes the first picked files that are pictures, as far as there is room', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'pictures-'));
  const file = (name: string, content: string) => {
    // Latin-1 writes one byte per character, so \x89 lands as the single byte that a PNG begins
    // with.
    writeFileSync(join(folder, name), content, 'latin1');
    return join(folder, name);
  };
  // The first has a picture's ending but plain text in it, and the third doesn't exist. Both are
  // passed over without using up room, so a.png and b.gif fill the two places and c.webp is left.
  const paths = [
    file('words.png', 'no picture'),
    file('a.png', '\x89PNG a'),
    join(folder, 'gone.png'),
    file('b.gif', 'GIF89a b'),
    file('c.webp', 'RIFF....WEBP'),
  ];
  // Registered before signedIn imports the handlers, so that they get these paths instead of a
  // dialog.
  vi.doMock('../media/choose-files.ts', () => ({ chooseFiles: async () => paths }));
  const { pick } = await signedIn();
  const picked = (await pick(2)).map((picture) => Buffer.from(picture).toString('latin1'));
  expect(picked).toEqual(['\x89PNG a', 'GIF89a b']);
});
