/*
 * Plays through restarts of the app with a fake server that starts only on the cards in a set, and
 * checks which cards startOnCard tries and where it ends up. Each start loads the modules afresh,
 * so only the files in a temporary folder carry the choice from one start to the next.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ServerDevice } from './whisper-server.ts';

/**
 * Left to itself the fake server takes device 0, which is built in, so device 1 is the card to
 * move to: the first in the list that isn't built in.
 */
const VULKAN = [
  'ggml_vulkan: 0 = Built-in graphics | uma: 1',
  'ggml_vulkan: 1 = Slow card | uma: 0',
  'ggml_vulkan: 2 = Other card | uma: 0',
].join('\n');
const machine = { gpuDevices: [{ vendor: 'nvidia', deviceId: 0x2684 }] };
const works = new Set<number | null>();
/**
 * Calls of vi.mock are moved to the top of the file, so what their factories share is created
 * there as well; the other constants are read only once a mocked function runs.
 */
const server = vi.hoisted(() => ({ started: [] as (number | null)[], output: '' }));

vi.mock('./running-server.ts', () => ({
  whisperServer: () => ({ output: () => server.output }),
  startServer: async (_: string, device: Exclude<ServerDevice, 'processor'>) => {
    server.started.push(device.card);
    // Written before the throw, because after a failed start the list of cards is read from the
    // output of the server that crashed.
    server.output = `${VULKAN}\nwhisper_backend_init_gpu: using Vulkan${device.card ?? 0} backend\n`;
    if (!works.has(device.card)) throw new Error('crashed');
    // Keeps this start's own text, as a later start replaces server.output.
    const { output } = server;
    return { device, output: () => output, process: { exitCode: null, signalCode: null } };
  },
}));
vi.mock('../models/graphics-card.ts', () => ({ captionsMachine: () => machine }));
vi.mock('../models/rates.ts', () => ({ forgetCardRates: async () => {} }));
vi.mock('../../reports/track-usage.ts', () => ({ trackUsageOnce: vi.fn() }));

let folder = '';
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-cards-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  works.clear();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'info').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});

/** As after a restart; answers the cards that were tried, and which one it was in the end. */
async function start(...working: (number | null)[]) {
  for (const card of working) works.add(card);
  server.started = [];
  // Has to come before both imports: they then share one fresh json-file module, and
  // pendingJsonWrites waits for the writes that startOnCard caused.
  vi.resetModules();
  const { startOnCard } = await import('./start-on-card.ts');
  const { pendingJsonWrites } = await import('../../core/json-file.ts');
  const { device } = await startOnCard('small.en', new AbortController().signal);
  await pendingJsonWrites();
  return { tried: server.started, card: device === 'processor' ? device : device.card };
}

test('a better card is found once and taken from then on, until it fails', async () => {
  expect(await start(null, 1)).toEqual({ tried: [null, 1], card: 1 });
  expect(await start()).toEqual({ tried: [1], card: 1 });
  works.delete(1);
  expect(await start()).toEqual({ tried: [1, null], card: null });
  works.add(1);
  expect(await start()).toEqual({ tried: [null], card: null });
  // Eight days later the failure no longer counts and card 1 gets another chance. Only Date is
  // faked, so real timers go on running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 8 * 24 * 3_600_000 });
  expect(await start()).toEqual({ tried: [null, 1], card: 1 });
});

test("a card is tried where the server's own choice does not even start, and left where it doesn't help", async () => {
  expect(await start(1)).toEqual({ tried: [null, 1], card: 1 });
  rmSync(join(folder, 'whisper-card.json'));
  works.delete(1);
  // The server's own choice works, card 1 crashes, and the server is started once more without a
  // card.
  expect(await start(null)).toEqual({ tried: [null, 1, null], card: null });
  rmSync(join(folder, 'whisper-card.json'));
  works.clear();
  await expect(start()).rejects.toThrow('crashed');
});
