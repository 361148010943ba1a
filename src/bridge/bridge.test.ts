import { expect, test, vi } from 'vitest';
import { VodIdSchema } from '../shared/links/vod-ids.ts';
import { createBridge, fanOut } from './bridge.ts';
import { channelNames, events } from './channels.ts';

function linked() {
  const attached = new Map<string, (value: unknown) => void>();
  const request = vi.fn(async () => 'answer');
  const listen = vi.fn((channel: string, listener: (value: unknown) => void) => void attached.set(channel, listener));
  const bridge = createBridge({ request, listen, pathForFile: async () => '' }, channelNames());
  const push = (channel: string, value?: unknown) => attached.get(channel)?.(value);
  return { bridge, request, listen, push };
}

test('the page has one method for each channel, and its arguments go out as they are', async () => {
  const { bridge, request } = linked();
  const subscribe = Object.values(events).map(({ method }) => method);
  const methods = ['pathForFile', ...Object.keys(channelNames().requests), ...subscribe];
  expect(Object.keys(bridge).sort()).toEqual(methods.sort());
  expect(await bridge.makePreviewCopy('id', { opened: true, picture: false, sound: true })).toBe('answer');
  await bridge.captureVod(VodIdSchema.parse('vod'), 90, 30);
  expect(request.mock.calls).toEqual([
    ['media:previewCopy', ['id', { opened: true, picture: false, sound: true }]],
    ['links:captureVod', ['vod', 90, 30, null]],
  ]);
});

test('listeners share one channel, and each subscription counts for itself', () => {
  const { bridge, listen, push } = linked();
  const heard = vi.fn();
  const leave = bridge.onQueue(heard);
  bridge.onQueue(heard);
  push('queue:changed', 1);
  leave();
  leave();
  push('queue:changed', 2);
  expect(heard.mock.calls).toEqual([[1], [1], [2]]);
  expect(listen).toHaveBeenCalledTimes(1);
});

test('a delivery reaches those who were there when it began, whatever one of them does', () => {
  const report = vi.fn();
  vi.stubGlobal('reportError', report);
  let deliver = (_value: unknown) => {};
  const listen = fanOut((_channel, listener) => {
    deliver = listener;
  });
  const heard: string[] = [];
  listen('c', () => {
    leave();
    listen('c', () => heard.push('late'));
    throw new Error('broken');
  });
  const leave = listen('c', () => heard.push('leaving'));
  deliver(null);
  expect(heard).toEqual(['leaving']);
  expect(report).toHaveBeenCalledTimes(1);
  deliver(null);
  expect(heard).toEqual(['leaving', 'late']);
});
