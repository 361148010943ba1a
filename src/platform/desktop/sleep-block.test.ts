import { afterEach, beforeEach, expect, test } from 'vitest';
import { startSleepBlock } from './sleep-block.ts';
import { startStandInBus } from './stand-in-bus.ts';

let bus: Awaited<ReturnType<typeof startStandInBus>>;
beforeEach(async () => {
  bus = await startStandInBus();
});
afterEach(() => bus.stop());

const owner = { application: 'strovia', reason: 'A clip is being rendered' };

test.each([
  ['org.gnome.SessionManager', 'prevent-display-sleep', ['strovia', 0, owner.reason, 12], 'Uninhibit'],
  ['org.gnome.SessionManager', 'prevent-app-suspension', ['strovia', 0, owner.reason, 4], 'Uninhibit'],
  ['org.freedesktop.ScreenSaver', 'prevent-display-sleep', ['strovia', owner.reason], 'UnInhibit'],
  ['org.freedesktop.PowerManagement', 'prevent-app-suspension', ['strovia', owner.reason], 'UnInhibit'],
] as const)('%s holds off sleep (%s) until the block is released', async (service, kind, body, release) => {
  const calls: unknown[] = [];
  await bus.serve(service, (call) => {
    calls.push([call.member, call.body]);
    return call.member === 'Inhibit' ? ['u', 77] : [''];
  });
  const stop = await startSleepBlock(kind, owner);
  expect(calls).toEqual([['Inhibit', body]]);
  await stop();
  expect(calls[1]).toEqual([release, [77]]);
});

test('a desktop without such a service refuses', async () => {
  await expect(startSleepBlock('prevent-display-sleep', owner)).rejects.toThrow('Inhibit');
});
