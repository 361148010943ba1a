import { expect, test } from 'vitest';
import { boundedLog } from './bounded-log.ts';
import { betterCard, cardToTry, deviceLines, exitText, whisperDeviceName, whisperLines } from './server-output.ts';

const BUILT_IN = 'ggml_vulkan: 0 = Intel(R) UHD Graphics 770 (ADL-S GT1) (Intel) | uma: 1 | fp16: 1';
const CARD = 'ggml_vulkan: 1 = NVIDIA GeForce RTX 4070 (NVIDIA) | uma: 0 | fp16: 1';
const using = (backend: string) => `whisper_backend_init_gpu: using ${backend} backend`;
const output = (...lines: string[]) => `${lines.join('\n')}\n`;

test.each([
  [output(BUILT_IN, CARD, using('Vulkan0')), 'Intel(R) UHD Graphics 770 (ADL-S GT1)', 1, 1],
  [output(BUILT_IN, CARD, using('Vulkan1')), 'NVIDIA GeForce RTX 4070', undefined, undefined],
  [output(BUILT_IN, CARD, 'whisper_backend_init_gpu: no GPU found'), 'processor', 1, 1],
  [output(BUILT_IN, using('Vulkan0')), 'Intel(R) UHD Graphics 770 (ADL-S GT1)', undefined, undefined],
  [output('whisper_backend_init_gpu: device 0: CUDA0', using('CUDA0')), 'CUDA0', undefined, undefined],
  [output(BUILT_IN, CARD), undefined, undefined, 1],
])('the device in %j', (text, name, toTry, better) => {
  expect([whisperDeviceName(text), cardToTry(text)?.device, betterCard(text)?.device]).toEqual([name, toTry, better]);
});

test('what the server said last is told without paths and progress', () => {
  const text = output(
    '[0101/120000.1:ERROR:gpu.cc(1)] noise',
    'whisper_print_progress_callback: progress =  20%',
    'loading /home/ana/models/a.bin failed',
    'again',
    'again',
    '/build/src/ggml.c:123: GGML_ASSERT failed',
  );
  expect(whisperLines(text, 2)).toBe('again\nggml.c:123: GGML_ASSERT failed');
  expect(whisperLines(text, 9)).toMatch(/^loading \*+\nagain\n/);
  expect(deviceLines(output('hello', CARD, using('Vulkan1')))).toEqual([
    'ggml_vulkan: 1 = NVIDIA GeForce RTX 4070 (NVIDIA)',
    'whisper_backend_init_gpu: using Vulkan1 backend',
  ]);
  expect([exitText(null, 'SIGABRT'), exitText(-1_073_741_795, null), exitText(3, null), exitText(null, null)]).toEqual([
    'signal SIGABRT',
    '0xC000001D',
    '3',
    'unknown',
  ]);
});

test('of a long output the beginning and the end stay', () => {
  const log = boundedLog();
  log.add('first line\n');
  log.add('middle\n'.repeat(5000));
  log.add('last line');
  expect(log.text()).toMatch(/^first line\n(middle\n)+midd.*\n(middle\n)+last line$/);
  expect(log.text().length).toBeLessThanOrEqual(16_385);
});
