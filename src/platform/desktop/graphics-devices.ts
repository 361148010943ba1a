import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { powershell, runProgram } from './run-program.ts';

/** PCI ids; 0 where the system gives none. */
export interface GraphicsDevice {
  readonly vendorId: number;
  readonly deviceId: number;
}

export async function graphicsDevices(): Promise<GraphicsDevice[]> {
  if (process.platform === 'darwin') {
    return devicesOfMac(await runProgram(['/usr/sbin/system_profiler', 'SPDisplaysDataType', '-json']));
  }
  if (process.platform === 'win32') {
    return devicesOfWindows(await runProgram(powershell('(Get-CimInstance Win32_VideoController).PNPDeviceID')));
  }
  return devicesOfLinux('/sys/bus/pci/devices');
}

const DISPLAY_CLASS = /^0x03/;

export async function devicesOfLinux(folder: string): Promise<GraphicsDevice[]> {
  const slots = await readdir(folder).catch(() => []);
  const devices = await Promise.all(
    slots.sort().map(async (slot) => {
      const fact = (name: string) => readFile(join(folder, slot, name), 'utf8').catch(() => '');
      if (!DISPLAY_CLASS.test(await fact('class'))) return [];
      return [{ vendorId: Number(await fact('vendor')), deviceId: Number(await fact('device')) }];
    }),
  );
  return devices.flat();
}

const APPLE = 0x106b;

export function devicesOfMac(answer: string): GraphicsDevice[] {
  const { SPDisplaysDataType: cards = [] } = JSON.parse(answer) as { SPDisplaysDataType?: Record<string, unknown>[] };
  return cards.map((card) => {
    const vendor = String(card.spdisplays_vendor ?? '');
    const id = /0x[0-9a-f]+/i.exec(`${vendor} ${card['spdisplays_vendor-id'] ?? ''}`)?.[0];
    return {
      vendorId: /apple/i.test(vendor) ? APPLE : Number(id ?? 0),
      deviceId: Number(card['spdisplays_device-id'] ?? 0) || 0,
    };
  });
}

/** One line for each device: `PCI\VEN_10DE&DEV_2484&SUBSYS_…`. */
export const devicesOfWindows = (answer: string): GraphicsDevice[] =>
  [...answer.matchAll(/VEN_([0-9A-F]{4})&DEV_([0-9A-F]{4})/gi)].map(([, vendor, device]) => ({
    vendorId: Number(`0x${vendor}`),
    deviceId: Number(`0x${device}`),
  }));
