export type GpuVendor = 'nvidia' | 'intel' | 'amd' | 'apple';

export interface GpuDevice {
  readonly vendor: GpuVendor;
  /** 0 when the system gives none. */
  readonly deviceId: number;
}

/** The computer that Strovia runs on. */
export interface MachineInfo {
  readonly platform: string;
  /** The system's name for people: "Windows 11". */
  readonly osName: string;
  readonly totalMemoryBytes: number;
  /** Each vendor once, in the order of their devices. */
  readonly gpuVendors: readonly GpuVendor[];
  readonly gpuDevices: readonly GpuDevice[];
  /** null when it cannot be told. */
  readonly avx2: boolean | null;
  readonly cpuThreads: number;
  /** The program that hears speech here uses no graphics card. */
  readonly hearsOnCard?: false;
  readonly defaultOutputFolder: string;
}

/** "nvidia 2684" for each device. */
export const gpuDeviceNames = (devices: readonly GpuDevice[]): string[] =>
  devices.map(({ vendor, deviceId }) => `${vendor} ${deviceId.toString(16).padStart(4, '0')}`);

export type GraphicsKind = 'card' | 'apple-silicon' | 'built-in';

/** Device ids of separate graphics cards, first and last of each range. */
const CARD_DEVICE_RANGES: Partial<Record<GpuVendor, readonly (readonly [number, number])[]>> = {
  amd: [[0x6600, 0x77ff]],
  intel: [
    [0x4f80, 0x4f88],
    [0x5690, 0x56cf],
    [0xe200, 0xe2ff],
  ],
};

export function graphicsKind({ vendor, deviceId }: GpuDevice, platform: string): GraphicsKind {
  if (vendor === 'nvidia') return 'card';
  if (vendor === 'apple') return platform === 'darwin' ? 'apple-silicon' : 'built-in';
  const isCard = CARD_DEVICE_RANGES[vendor]?.some(([first, last]) => deviceId >= first && deviceId <= last);
  return isCard ? 'card' : 'built-in';
}

export function bestGraphicsKind(info: Pick<MachineInfo, 'gpuDevices' | 'platform'>): GraphicsKind | 'none' {
  const kinds = info.gpuDevices.map((device) => graphicsKind(device, info.platform));
  return (['card', 'apple-silicon', 'built-in'] as const).find((kind) => kinds.includes(kind)) ?? 'none';
}

const MEMORY_SIZES = [2, 3, 4, 6, 8, 12, 16, 18, 24, 32, 36, 48, 64, 96, 128, 192, 256];

/** The memory in GB as people name it: a system reports somewhat less than is built in. */
export function memoryGigabytes(bytes: number): number {
  const gigabytes = bytes / 2 ** 30;
  return MEMORY_SIZES.find((size) => 0.9 * size <= gigabytes && gigabytes <= size) ?? Math.round(gigabytes);
}
