import { describe, expect, it, test } from 'vitest';
import type { EncoderMeasurements, EncoderStatus } from '../../../shared/render/encoder-ranking.ts';
import type { GpuVendor } from '../../../shared/system/machine-info.ts';
import { translator } from '../../../shared/words/translator.ts';
import { encoderViews } from './encoder-row-view.ts';
import { shortGpuName } from './short-gpu-name.ts';

test.each([
  [
    'ANGLE (NVIDIA, NVIDIA GeForce RTX 3060 Laptop GPU (0x2560) Direct3D11 vs_5_0 ps_5_0, D3D11)',
    'RTX 3060 Laptop GPU',
  ],
  ['ANGLE (Intel, Intel(R) UHD Graphics 620 Direct3D11 vs_5_0 ps_5_0, D3D11)', 'Intel UHD Graphics 620'],
  ['ANGLE (AMD, AMD Radeon RX 6700 XT Direct3D11 vs_5_0 ps_5_0, D3D11)', 'Radeon RX 6700 XT'],
  ['ANGLE (Apple, ANGLE Metal Renderer: Apple M2, Unspecified Version)', 'Apple M2'],
  ['NVIDIA GeForce GTX 1070/PCIe/SSE2', 'GTX 1070'],
  ['Mesa Intel(R) UHD Graphics 620 (KBL GT2)', 'Mesa Intel UHD Graphics 620 (KBL GT2)'],
  ['llvmpipe (LLVM 15.0.7, 256 bits)', null],
  ['ANGLE (Microsoft, Microsoft Basic Render Driver Direct3D11 vs_5_0 ps_5_0, D3D11)', null],
])('%s is called %s', (renderer, name) => {
  expect(shortGpuName(renderer)).toBe(name);
});

describe('the encoders', () => {
  const see = (platform: string, gpuVendors: GpuVendor[], status: EncoderStatus | null) =>
    encoderViews({ platform, gpuVendors }, 'NVIDIA GeForce GTX 1070/PCIe/SSE2', status, translator('en')).map(
      ({ meta, disabled }) => (disabled ? `✗ ${meta}` : meta),
    );
  const measurements = (results: EncoderMeasurements['results']): EncoderMeasurements => ({
    version: 1,
    fingerprint: '',
    measuredAt: '',
    clipSeconds: 20,
    results,
  });

  it('show what the computer has before anything is measured', () => {
    expect(see('win32', ['nvidia', 'intel'], null)).toEqual([
      'GTX 1070',
      'Intel GPU present',
      '✗ No AMD GPU present',
      'Works on every machine',
    ]);
    expect(see('darwin', ['apple'], null)).toHaveLength(5);
  });

  it('show each result as it comes, and the fastest when all are there', () => {
    const results = measurements({
      h264_nvenc: { ok: true, seconds: 2.04 },
      h264_qsv: { ok: false, reason: 'failed' },
    });
    expect(see('linux', ['nvidia', 'intel'], { state: 'measuring', measurements: results })).toEqual([
      'GTX 1070 · measured 2.0s on a 20s 1080p60 clip',
      '✗ Not usable on this machine',
      '✗ No AMD GPU present',
      'Measuring…',
    ]);
    const all = measurements({ ...results.results, libx264: { ok: true, seconds: 9 } });
    expect(see('linux', ['nvidia'], { state: 'done', measurements: all })).toMatchObject([
      'GTX 1070 · measured 2.0s on a 20s 1080p60 clip — fastest on this machine',
      '✗ No Intel GPU present',
      '✗ No AMD GPU present',
      'Measured 9.0s on a 20s 1080p60 clip',
    ]);
  });
});
