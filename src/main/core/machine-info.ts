import { readFile } from 'node:fs/promises';
import { cpus, release, totalmem } from 'node:os';
import { type GraphicsDevice, graphicsDevices } from '../../platform/desktop/graphics-devices.ts';
import type { GpuDevice, GpuVendor, MachineInfo } from '../../shared/system/machine-info.ts';
import { devSetting } from '../dev-settings.ts';
import { defaultOutputFolder } from './user-data.ts';

const GPU_VENDOR_IDS: Readonly<Record<number, GpuVendor>> = {
  4318: 'nvidia',
  32902: 'intel',
  4098: 'amd',
  4130: 'amd',
  4203: 'apple',
};
const GRAPHICS_WAIT = 3000;

export const getSystemInfo = async (): Promise<MachineInfo> => (await machineInfo()).info;

/** Asks the system afresh. `gpuAnswered` is false when the graphics devices may only have been slow to answer. */
export async function machineInfo(): Promise<{ info: MachineInfo; gpuAnswered: boolean }> {
  const [osRelease, avx2, devices] = await Promise.all([textOf('/etc/os-release'), hasAvx2(), readGpuInfo()]);
  const gpuDevices = knownDevices(devices ?? []);
  const info: MachineInfo = {
    platform: process.platform,
    osName: systemName(process.platform, release(), osRelease),
    totalMemoryBytes: totalmem(),
    gpuVendors: [...new Set(gpuDevices.map(({ vendor }) => vendor))],
    gpuDevices,
    avx2,
    cpuThreads: Number(devSetting('STROVIA_CPU_THREADS') ?? cpus().length),
    defaultOutputFolder: defaultOutputFolder(),
  };
  return { info, gpuAnswered: devices !== null };
}

/** Every graphics device by its ids: encoders are measured again when they change. */
export async function gpuDeviceIds(): Promise<string[]> {
  const devices = (await readGpuInfo()) ?? [];
  return devices.map(({ vendorId, deviceId }) => `${vendorId.toString(16)}:${deviceId.toString(16)}`).sort();
}

function knownDevices(devices: readonly GraphicsDevice[]): GpuDevice[] {
  const wanted = devSetting('STROVIA_GPU_VENDORS');
  if (wanted) return wanted.split(',').map((vendor) => ({ vendor: vendor as GpuVendor, deviceId: 0 }));
  return devices.flatMap(({ vendorId, deviceId }) => {
    const vendor = GPU_VENDOR_IDS[vendorId];
    return vendor ? [{ vendor, deviceId }] : [];
  });
}

async function readGpuInfo(): Promise<GraphicsDevice[] | null> {
  let timer: NodeJS.Timeout | undefined;
  const late = new Promise<never>((_, fail) => {
    timer = setTimeout(() => fail(new Error('timed out')), GRAPHICS_WAIT);
  });
  try {
    return await Promise.race([graphicsDevices(), late]);
  } catch (error) {
    console.warn('[system-info] no GPU info:', error);
    return null;
  } finally {
    clearTimeout(timer);
  }
}

/** A file that only Linux has. */
const textOf = async (path: string) => (process.platform === 'linux' ? readFile(path, 'utf8').catch(() => null) : null);

async function hasAvx2(): Promise<boolean | null> {
  const processor = await textOf('/proc/cpuinfo');
  return processor === null ? null : namesAvx2(processor);
}

/** Whether the kernel's description of the processors names AVX2. A tab stands before the colon. */
export const namesAvx2 = (processor: string) => /^flags\s*:.*\bavx2\b/m.test(processor);

/** The system's name for people. */
export function systemName(platform: string, kernel: string, osRelease: string | null): string {
  const [major = 0, , build = 0] = kernel.split('.').map(Number);
  if (platform === 'win32') return build >= 22_000 ? 'Windows 11' : 'Windows 10';
  if (platform === 'darwin') {
    if (major >= 25) return `macOS ${major + 1}`;
    return major >= 20 ? `macOS ${major - 9}` : 'macOS';
  }
  if (platform !== 'linux') return platform;
  const line = (name: string) => new RegExp(`^${name}="?([^"\n]+)"?$`, 'm').exec(osRelease ?? '')?.[1];
  return line('PRETTY_NAME') ?? line('NAME') ?? 'Linux';
}
