import { expect, test, vi } from 'vitest';
import { getSystemInfo, gpuDeviceIds, machineInfo, namesAvx2, systemName } from './machine-info.ts';

const graphicsDevices = vi.hoisted(() => vi.fn());
vi.mock('../../platform/desktop/graphics-devices.ts', () => ({ graphicsDevices }));

test.each([
  ['win32', '10.0.22631', null, 'Windows 11'],
  ['win32', '10.0.19045', null, 'Windows 10'],
  ['win32', '10.0', null, 'Windows 10'],
  ['darwin', '25.0.0', null, 'macOS 26'],
  ['darwin', '24.1.0', null, 'macOS 15'],
  ['darwin', '20.6.0', null, 'macOS 11'],
  ['darwin', '19.6.0', null, 'macOS'],
  [
    'linux',
    '6.1.0',
    'NAME="Debian GNU/Linux"\nPRETTY_NAME="Debian GNU/Linux 12 (bookworm)"\n',
    'Debian GNU/Linux 12 (bookworm)',
  ],
  ['linux', '6.1.0', 'NAME=Fedora\n', 'Fedora'],
  ['linux', '6.1.0', null, 'Linux'],
  ['freebsd', '14', null, 'freebsd'],
])('%s %s is called what people call it', (platform, kernel, osRelease, name) => {
  expect(systemName(platform, kernel, osRelease)).toBe(name);
});

test.each([
  ['model name\t: Ryzen\nflags\t\t: fpu sse4_2 avx2 bmi2\n', true],
  ['model name\t: Atom avx2\nflags\t\t: fpu sse4_2 avx\n', false],
])('AVX2 is found among the flags as the kernel writes them', (processor, found) => {
  expect(namesAvx2(processor)).toBe(found);
});

test('vendors are listed once, and strange devices only by their ids', async () => {
  const [nvidia, virtual, intel] = [0x10de, 0x1ab8, 0x8086];
  graphicsDevices.mockResolvedValue([nvidia, virtual, nvidia, intel].map((vendorId) => ({ vendorId, deviceId: 10 })));
  expect(await getSystemInfo()).toMatchObject({
    gpuVendors: ['nvidia', 'intel'],
    gpuDevices: [{ vendor: 'nvidia' }, { vendor: 'nvidia' }, { vendor: 'intel', deviceId: 10 }],
  });
  expect(await gpuDeviceIds()).toEqual(['10de:a', '10de:a', '1ab8:a', '8086:a']);
});

test('a graphics system that never answers costs three seconds', async () => {
  vi.useFakeTimers();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  graphicsDevices.mockReturnValue(new Promise(() => {}));
  const answer = machineInfo();
  await vi.advanceTimersByTimeAsync(3000);
  vi.useRealTimers();
  expect(await answer).toMatchObject({ gpuAnswered: false, info: { gpuVendors: [] } });
  expect(warn).toHaveBeenCalledOnce();
});
