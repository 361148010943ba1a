import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { anyBatteryDischarging, watchPower } from './power-events.ts';
import { startStandInBus } from './stand-in-bus.ts';

test('hears of sleep and shutdown when they begin', async () => {
  const bus = await startStandInBus();
  await bus.serve('org.freedesktop.login1', () => undefined);
  const heard: string[] = [];
  await watchPower({ onSuspend: () => heard.push('suspend'), onShutdown: () => heard.push('shutdown') });
  const tell = (member: string, begins: boolean) =>
    bus.signal('/org/freedesktop/login1', 'org.freedesktop.login1.Manager', member, 'b', begins);
  tell('PrepareForSleep', true);
  tell('PrepareForSleep', false);
  tell('PrepareForShutdown', true);
  await vi.waitFor(() => expect(heard).toEqual(['suspend', 'shutdown']));
  await bus.stop();
});

test.each([
  [true, { BAT0: { type: 'Battery', status: 'Discharging' }, AC: { type: 'Mains' } }],
  [
    false,
    {
      BAT0: { type: 'Battery', status: 'Charging' },
      mouse: { type: 'Battery', scope: 'Device', status: 'Discharging' },
    },
  ],
  [false, {}],
])('on battery: %s with %j', async (expected, supplies: Record<string, Record<string, string>>) => {
  const folder = mkdtempSync(join(tmpdir(), 'power-'));
  for (const [supply, facts] of Object.entries(supplies)) {
    mkdirSync(join(folder, supply));
    for (const [fact, value] of Object.entries(facts)) writeFileSync(join(folder, supply, fact), `${value}\n`);
  }
  expect(await anyBatteryDischarging(folder)).toBe(expected);
});
