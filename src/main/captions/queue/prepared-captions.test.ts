import { expect, test } from 'vitest';
import { sampleClip, sampleMedia, sampleProject } from '../../../shared/project/samples.ts';
import { captionsKey } from './prepared-captions.ts';

test('a clip that begins a moment later has other captions, though the same sound is listened to', async () => {
  const media = [sampleMedia({ path: import.meta.filename, duration: 10 })];
  const keyFrom = (start: number) =>
    captionsKey(sampleProject({ media, video: [sampleClip({ in: start, duration: 10 - start })] }), 'small.en', 'en');
  expect(await keyFrom(1)).toBe(await keyFrom(1));
  expect(await keyFrom(1)).not.toBe(await keyFrom(0));
});
