import { expect, test } from 'vitest';
import { bestEncoder, type EncoderMeasurements } from '../../shared/render/encoder-ranking.ts';
import { chooseEncoder, cpuBusyShare } from './encoder-choice.ts';

const passed = (seconds: number) => ({ ok: true as const, seconds });
const measured = (
  results: EncoderMeasurements['results'],
  real?: EncoderMeasurements['real'],
): EncoderMeasurements => ({
  version: 1,
  fingerprint: 'this machine',
  measuredAt: '',
  clipSeconds: 20,
  results,
  ...(real ? { real } : {}),
});

const both = { libx264: passed(9.8), h264_nvenc: passed(3.1) };
const three = { ...both, h264_amf: passed(5) };

test.each<[string, EncoderMeasurements | undefined, string]>([
  ['nothing is known', undefined, 'libx264'],
  ['the test alone decides', measured(both), 'h264_nvenc'],
  ['one did not pass', measured({ ...both, h264_nvenc: { ok: false, reason: 'failed' } }), 'libx264'],
  ['real renders tell otherwise', measured(both, { libx264: [0.4, 2, 0.6, 0.5], h264_nvenc: [0.8] }), 'libx264'],
  ['the best is slow and another was not tried', measured(three, { h264_nvenc: [1.4] }), 'h264_amf'],
  ['the best is quick enough to stay', measured(three, { h264_nvenc: [0.8], libx264: [1.2] }), 'h264_nvenc'],
])('the automatic choice when %s', (_, measurements, wanted) => {
  expect(chooseEncoder({ choice: 'auto', measurements, cpuBusy: false })).toBe(wanted);
  expect(chooseEncoder({ choice: 'h264_qsv', measurements, cpuBusy: true })).toBe('h264_qsv');
});

test('a busy processor leaves the work to a card of its own', () => {
  const busy = (results: EncoderMeasurements['results']) =>
    chooseEncoder({ choice: 'auto', measurements: measured(results), cpuBusy: true });
  expect(busy({ libx264: passed(2), h264_qsv: passed(3) })).toBe('libx264');
  expect(busy({ libx264: passed(2), h264_qsv: passed(3), h264_amf: passed(9) })).toBe('h264_amf');
  const core = (idle: number, user: number) => ({ times: { user, nice: 0, sys: 0, idle, irq: 0 } });
  expect(cpuBusyShare([core(10, 0), core(0, 0)], [core(20, 30), core(10, 50), core(0, 9)])).toBe(0.8);
});

test('the fastest is the one that real renders showed, if any did', () => {
  expect(bestEncoder(measured(both, { libx264: [3] }))).toBe('libx264');
  expect(bestEncoder(measured({}))).toBeNull();
});
