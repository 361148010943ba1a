import { expect, test } from 'vitest';
import type { MachineInfo } from '../system/machine-info.ts';
import { captionsOnGraphicsCard, effectiveModel, recommendTranscriptionModel } from './model-choice.ts';
import type { SpeechModelState, SpeechModelStates } from './speech-models.ts';

const processor = { onCard: false, language: 'en' };
const card = { onCard: true, language: 'de' };

test.each([
  ['a processor of 8 threads', { cpuThreads: 8, avx2: null }, processor, 'small.en'],
  ['one of 12', { cpuThreads: 12, avx2: true }, processor, 'large-v3-turbo'],
  ['an old one', { cpuThreads: 32, avx2: false }, processor, 'tiny.en'],
  ['an old one and German captions', { cpuThreads: 32, avx2: false }, { ...processor, language: 'de' }, 'small.en'],
  ['a graphics card', { cpuThreads: 2, avx2: false }, card, 'large-v3-turbo'],
  [
    'a card just fast enough',
    { cpuThreads: 2, avx2: false },
    { ...card, rates: { 'large-v3-turbo': 5 / 3 } },
    'large-v3-turbo',
  ],
  ['a slow card', { cpuThreads: 2, avx2: false }, { ...card, rates: { 'large-v3-turbo': 1.7 } }, 'small.en'],
])('%s gets its model', (_name, machine, hearing, model) => {
  expect(recommendTranscriptionModel(machine, hearing)).toBe(model);
});

test('speech is heard by a card that can, while the user lets it', () => {
  const on = (platform: string, ...gpuVendors: MachineInfo['gpuVendors']) =>
    captionsOnGraphicsCard(true, { platform, gpuVendors });
  expect([on('linux', 'nvidia'), on('win32', 'apple'), on('darwin', 'apple'), on('freebsd', 'amd')]).toEqual([
    true,
    false,
    true,
    false,
  ]);
  expect(captionsOnGraphicsCard(false, { platform: 'linux', gpuVendors: ['nvidia'] })).toBe(false);
  expect(captionsOnGraphicsCard(true, { platform: 'linux', gpuVendors: ['intel'], hearsOnCard: false })).toBe(false);
});

test('until the recommended model is there, the best one that is does its work', () => {
  const machine = { platform: 'linux', gpuVendors: ['amd'], cpuThreads: 4, avx2: true } as unknown as MachineInfo;
  const settings = { transcriptionModel: 'auto', captionsOnGraphicsCard: true } as const;
  const missing: SpeechModelState = { state: 'missing' };
  const ready: SpeechModelState = { state: 'ready' };
  const none: SpeechModelStates = { 'tiny.en': missing, 'small.en': missing, 'large-v3-turbo': missing };
  const inUse = (states?: SpeechModelStates, language = 'en') => effectiveModel(settings, machine, language, states);
  expect(inUse()).toBe('large-v3-turbo');
  expect(inUse(none)).toBe('large-v3-turbo');
  expect(inUse({ ...none, 'tiny.en': ready, 'small.en': ready })).toBe('small.en');
  expect(inUse({ ...none, 'tiny.en': ready })).toBe('tiny.en');
  expect(inUse({ ...none, 'tiny.en': ready }, 'de')).toBe('large-v3-turbo');
  expect(effectiveModel({ ...settings, transcriptionModel: 'tiny.en' }, machine, 'en', none)).toBe('tiny.en');
});
