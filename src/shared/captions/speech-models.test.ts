import { expect, test } from 'vitest';
import { translator } from '../words/translator.ts';
import {
  downloadPercent,
  estimateCaptionSeconds,
  formatCaptionSpeed,
  formatModelSize,
  MODEL_FILES,
  measuredRates,
  modelForLanguage,
} from './speech-models.ts';

test('models are described by size, speed and progress', () => {
  expect(Object.values(MODEL_FILES).map(({ bytes }) => formatModelSize(bytes))).toEqual(['32 MB', '190 MB', '574 MB']);
  const speeds = [0.2, 59.6, 90].map((seconds) => formatCaptionSpeed(seconds, translator('en')));
  expect(speeds.map((text) => text.match(/\d+ \w+/)?.[0])).toEqual(['1 s', '60 s', '2 min']);
  expect(downloadPercent({ state: 'downloading', received: 500, total: 1000 })).toBe(50);
  expect(downloadPercent({ state: 'downloading', received: 5, total: 0 })).toBe(0);
  expect(
    measuredRates({
      'tiny.en': { state: 'ready', measured: 0.4 },
      'small.en': { state: 'ready' },
      'large-v3-turbo': { state: 'missing' },
    }),
  ).toEqual({ 'tiny.en': 0.4 });
});

test('the English model gives way for other languages', () => {
  expect(['en', 'de'].map((language) => modelForLanguage('tiny.en', language))).toEqual(['tiny.en', 'small.en']);
});

test('the expected work depends on where speech is heard', () => {
  const machine = { gpuVendors: ['intel'], cpuThreads: 4, avx2: false };
  expect(estimateCaptionSeconds('small.en', machine)).toBe(288);
  expect(estimateCaptionSeconds('small.en', { ...machine, cpuThreads: 32, avx2: null })).toBe(9);
  expect(estimateCaptionSeconds('large-v3-turbo', machine, true)).toBe(30);
  expect(estimateCaptionSeconds('large-v3-turbo', { ...machine, gpuVendors: ['intel', 'nvidia'] }, true)).toBe(3);
});
