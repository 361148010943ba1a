import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { messageBus } from './message-bus.ts';
import { runProgram } from './run-program.ts';

interface PowerListeners {
  readonly onSuspend?: () => void;
  readonly onShutdown?: () => void;
}

/** Tells when the computer is about to sleep or to shut down. Only Linux announces it to us, and not in containers. */
export async function watchPower({ onSuspend, onShutdown }: PowerListeners): Promise<void> {
  if (process.platform !== 'linux') return;
  const bus = await messageBus('system').catch(() => null);
  if (!bus) return;
  const announced = async (member: string, listener: (() => void) | undefined) => {
    if (!listener) return;
    const rule = { sender: 'org.freedesktop.login1', interface: 'org.freedesktop.login1.Manager', member };
    // The same signal, with false, tells that it is over.
    await bus.listen(rule, ({ body: [begins] }) => {
      if (begins === true) listener();
    });
  };
  await announced('PrepareForSleep', onSuspend);
  await announced('PrepareForShutdown', onShutdown);
}

/** Windows would need a program started for every answer: there it is taken to be plugged in. */
export async function onBattery(): Promise<boolean> {
  if (process.platform === 'darwin')
    return (await runProgram(['/usr/bin/pmset', '-g', 'batt'])).includes("'Battery Power'");
  if (process.platform !== 'linux') return false;
  return anyBatteryDischarging('/sys/class/power_supply');
}

/** The percentage of its speed that a hot processor is held down to; null where the system does not tell. */
export async function cpuSpeedLimit(): Promise<number | null> {
  if (process.platform !== 'darwin') return null;
  const [, limit] = /CPU_Speed_Limit\s*=\s*(\d+)/.exec(await runProgram(['/usr/bin/pmset', '-g', 'therm'])) ?? [];
  return limit === undefined ? null : Number(limit);
}

export async function anyBatteryDischarging(folder: string): Promise<boolean> {
  const supplies = await readdir(folder).catch(() => []);
  const discharging = await Promise.all(
    supplies.map(async (supply) => {
      const fact = async (name: string) => (await readFile(join(folder, supply, name), 'utf8').catch(() => '')).trim();
      // Mice and headphones have batteries too: their scope is "Device".
      if ((await fact('type')) !== 'Battery' || (await fact('scope')) === 'Device') return false;
      return (await fact('status')) === 'Discharging';
    }),
  );
  return discharging.includes(true);
}
