import { expect, test } from 'vitest';
import { bestGraphicsKind, type GpuVendor, graphicsKind, memoryGigabytes } from './machine-info.ts';

test.each<[GpuVendor, number, string, string]>([
  ['nvidia', 0, 'linux', 'card'],
  ['intel', 0x56a0, 'win32', 'card'],
  ['intel', 0x9a49, 'win32', 'built-in'],
  ['amd', 0x73bf, 'linux', 'card'],
  ['amd', 0x1638, 'linux', 'built-in'],
  ['apple', 0, 'darwin', 'apple-silicon'],
  ['apple', 0, 'linux', 'built-in'],
])('%s device %i on %s is %s', (vendor, deviceId, platform, kind) => {
  expect(graphicsKind({ vendor, deviceId }, platform)).toBe(kind);
});

test('a card counts before what is built in', () => {
  const gpuDevices = [
    { vendor: 'intel', deviceId: 0x9a49 },
    { vendor: 'nvidia', deviceId: 1 },
  ] as const;
  expect(bestGraphicsKind({ platform: 'linux', gpuDevices })).toBe('card');
  expect(bestGraphicsKind({ platform: 'linux', gpuDevices: [] })).toBe('none');
});

test.each([
  [17_179_869_184, 16],
  [16_000_000_000, 16],
  [13_421_772_800, 13],
])('%i bytes are sold as %i GB', (bytes, gigabytes) => {
  expect(memoryGigabytes(bytes)).toBe(gigabytes);
});
