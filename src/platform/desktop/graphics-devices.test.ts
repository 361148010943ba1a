import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { devicesOfLinux, devicesOfMac, devicesOfWindows } from './graphics-devices.ts';

const nvidia = { vendorId: 0x10de, deviceId: 0x2484 };

test('Linux: display controllers of any kind, in the order of their slots', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'pci-'));
  const slots = [
    ['0000:01:00.0', '0x030200', '0x10de', '0x2484'],
    ['0000:00:02.0', '0x030000', '0x8086', '0x9a49'],
    ['0000:00:1f.3', '0x040300', '0x8086', '0x0003'],
  ] as const;
  for (const [slot, kind, vendor, device] of slots) {
    mkdirSync(join(folder, slot));
    writeFileSync(join(folder, slot, 'class'), `${kind}\n`);
    writeFileSync(join(folder, slot, 'vendor'), `${vendor}\n`);
    writeFileSync(join(folder, slot, 'device'), `${device}\n`);
  }
  expect(await devicesOfLinux(folder)).toEqual([{ vendorId: 0x8086, deviceId: 0x9a49 }, nvidia]);
});

test('Windows: the ids in the names of the devices', () => {
  const answer = 'PCI\\VEN_10DE&DEV_2484&SUBSYS_146B10DE&REV_A1\\4&2283F625&0&0019\r\nROOT\\DISPLAY\\0000\r\n';
  expect(devicesOfWindows(answer)).toEqual([nvidia]);
});

test("macOS: Apple's own chips have no ids", () => {
  const cards = [
    { sppci_model: 'Apple M2', spdisplays_vendor: 'sppci_vendor_Apple' },
    { spdisplays_vendor: 'sppci_vendor_amd', 'spdisplays_vendor-id': '0x1002', 'spdisplays_device-id': '0x73bf' },
    { spdisplays_vendor: 'NVIDIA (0x10de)', 'spdisplays_device-id': '0x2484' },
  ];
  expect(devicesOfMac(JSON.stringify({ SPDisplaysDataType: cards }))).toEqual([
    { vendorId: 0x106b, deviceId: 0 },
    { vendorId: 0x1002, deviceId: 0x73bf },
    nvidia,
  ]);
});
