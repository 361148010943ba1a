import { describe, expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import type { Handlers } from '../core/handlers.ts';
import { allowedBeforeSignIn, registerIpcHandlers } from './request-gate.ts';

const window = {} as AppWindow;

function answering(handlers: Partial<Handlers>, signedIn = true) {
  const answer = registerIpcHandlers(handlers, { isSignedIn: () => signedIn, signInRequired: () => 'Sign in first' });
  return async (channel: string, ...args: unknown[]) => answer({ window, ownPage: true }, channel, args);
}

test.each<[string, unknown[], boolean]>([
  ['queue:cancel', ['job'], true],
  ['queue:add', [], false],
  ['settings:update', [{ language: 'de' }], true],
  ['settings:update', [{ language: 'de', analytics: false }], false],
  ['settings:update', [{}], false],
  ['settings:update', [Object.create({ language: 'de' })], false],
  ['settings:update', [Object.assign([], { language: 'de' })], false],
  ['settings:update', [null], false],
  ['constructor', [], false],
])('%s with %j before sign-in: %s', (channel, args, allowed) => {
  expect(allowedBeforeSignIn(channel, args)).toBe(allowed);
});

describe('a request', () => {
  test('from anywhere but our own page reaches no handler', async () => {
    const clearClipboard = vi.fn();
    const answer = registerIpcHandlers({ clearClipboard }, { isSignedIn: () => true, signInRequired: () => '' });
    await expect(answer({ window, ownPage: false }, 'clipboard:clear', [])).rejects.toThrow('Untrusted IPC sender');
    expect(clearClipboard).not.toHaveBeenCalled();
  });

  test('that needs a sign-in is refused without one', async () => {
    const ask = answering({ clearClipboard: () => {}, clipboardText: () => 'text' }, false);
    await expect(ask('clipboard:clear')).rejects.toThrow('Sign in first');
    expect(await ask('clipboard:text')).toBe('text');
  });

  test('that nobody serves yet fails, and so does one outside the table', async () => {
    const ask = answering({});
    await expect(ask('queue:get')).rejects.toThrow('queue:get is not built yet');
    await expect(ask('files:delete', '/')).rejects.toThrow('There is no request files:delete');
  });

  test('gets its arguments as the table cleans them, and the asking window', async () => {
    const capture = vi.fn<Handlers['capture']>(() => ({ ok: false, reason: 'no-footage' }));
    const ask = answering({ capture });
    expect(await ask('capture:clip', ['a'], 900, 5)).toEqual({ ok: false, reason: 'no-footage' });
    expect(capture).toHaveBeenCalledWith(['a'], 120, 5, undefined, window);
  });

  test.each<[string, unknown[], unknown]>([
    ['capture:clip', [['a'], 30, 5, []], { ok: false, reason: 'failed' }],
    ['capture:clip', [Array(7).fill('a'), 30, 5], { ok: false, reason: 'failed' }],
    ['highlights:strip', ['vod', 10, 5], null],
    ['shell:showFile', [7], undefined],
  ])('%s with the bad arguments %j answers what the table says', async (channel, args, answer) => {
    const handler = vi.fn();
    const ask = answering({ capture: handler, vodStrip: handler, showFile: handler });
    expect(await ask(channel, ...args)).toEqual(answer);
    expect(handler).not.toHaveBeenCalled();
  });

  test('whose bad argument has no answer fails with the reason', async () => {
    await expect(answering({ signIn: vi.fn() })('signin:start', 'myspace')).rejects.toThrow(/^unknown login$/);
  });

  test('keeps the sound entries of a list, but no name when one is wrong', async () => {
    const addToQueue = vi.fn<Handlers['addToQueue']>(() => 'job');
    const project = { version: 1, id: 'p', name: '', media: [], video: [] };
    const settings = { aspect: '9:16', fill: 'blur', fillColor: '#000000', masterVolume: 1 };
    const look = { captionSize: 32, captionColor: '#ffffff' };
    const png = new Uint8Array(1);
    const names = [{ groupId: null, name: 'a' }, { name: 'b' }];
    const texts = [
      { id: 't', png, h: 0.1 },
      { id: 'u', png: 'data:', h: 0.1 },
    ];
    await answering({ addToQueue })(
      'queue:add',
      { ...project, settings: { ...settings, ...look } },
      ['g', 7, null],
      texts,
      names,
    );
    expect(addToQueue.mock.lastCall?.slice(1, 4)).toEqual([['g', null], [texts[0]], []]);
  });
});
